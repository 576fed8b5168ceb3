using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>One line of the kill feed; that of the storm has only the first of the three figures.</summary>
public sealed class KillPlayerInfoItemScript : Component
{
    const float kOutside = -700, kInside = 24, kSlides = 0.3f, kSeeThrough = 0xB9 / 255f;

    [Field] Rect mRect = null!;
    [Field] Panel imgBg = null!;
    [Field] Label killerName = null!;
    [Field] Label? victimName;
    [Field] Label? assistName;
    [Field] Image imgKiller = null!;
    [Field] Image? imgVictim;
    [Field] Image? imgAssist;
    [Field] Graphic imgKillerAvatarBg = null!;
    [Field] Graphic? imgVictimAvatarBg;
    [Field] Graphic? imgAssistAvatarBg;
    [Field] Graphic imgKillerItsMe = null!;
    [Field] Graphic? imgVictimItsMe;
    [Field] Graphic? imgAssistItsMe;
    [Field] Node mMePlayerBg = null!;

    /// <summary>Whole figures in place of the faces; the feed of a match has no room for them.</summary>
    [Field] Skeleton? killerSpine;
    [Field] Skeleton? victimSpine;
    [Field] Skeleton? assistSpine;
    [Field] float duration = 2;

    Action? OnDestroyedCallback;
    bool isSequenceDone;

    /// <summary>Whether others wait for this line to go; it then stays half as long.</summary>
    public Func<bool> IsPressed { get; set; } = () => false;

    public IEnumerator Initialize(string killerId, string victimId, string assistId, Action? callback)
    {
        Actor? killer = Find(killerId), victim = Find(victimId), assist = Find(assistId);
        KillFeedFigure.Name(killerName, imgKillerItsMe, killer);
        KillFeedFigure.Name(victimName, imgVictimItsMe, victim);
        KillFeedFigure.Name(assistName, imgAssistItsMe, assist);
        Show(killer, victim, assist);
        // nearly all squads of a royale are blue, but a loss of mine is no good news
        bool isLoss = GameManager.GetInstance().IsBRGameMode() && victim.IsInMySquad();
        return Slide(isLoss ? TeamSides.ColorOf(TeamSides.kRed) : TeamSides.ColorOf(killer), killer.IsMe() || victim.IsMe(), callback);
    }

    /// <summary>The storm got him.</summary>
    public IEnumerator Initialize(string playerId, Action? callback)
    {
        Actor? victim = Find(playerId);
        KillFeedFigure.Name(killerName, imgKillerItsMe, victim);
        Show(victim, null, null);
        return Slide(TeamSides.ColorOf(Ids.SQUADB), victim.IsMe(), callback);
    }

    /// <summary>From now on it comes in from the right edge.</summary>
    public void MoveToTheRight() => mRect.AnchorMin = mRect.AnchorMax = mRect.Pivot = Vector2.One;

    static Actor? Find(string id) => GameManager.GetInstance().GameData.State.Members([id]).FirstOrDefault();

    void Show(Actor? killer, Actor? victim, Actor? assist)
    {
        SetAvatarImage(killer, victim, assist);
        if (killerSpine is not null) SetAvatarSpine(killer, victim, assist).For(this).Forget();
    }

    public async Task SetAvatarSpine(Actor? killer, Actor? victim, Actor? assist)
    {
        foreach (var (figure, icon, player) in new[] { (killerSpine, imgKiller, killer), (victimSpine, imgVictim, victim), (assistSpine, imgAssist, assist) })
        {
            if (figure is null) continue;
            icon?.Node.Active = false;
            figure.Node.Active = player is not null;
            if (player is not null) await AvatarManager.Instance.SetActorCustomization(player, figure, "idle");
        }
    }

    void SetAvatarImage(Actor? killer, Actor? victim, Actor? assist)
    {
        KillFeedFigure.Face(imgKiller, imgKillerAvatarBg, killer);
        KillFeedFigure.Face(imgVictim, imgVictimAvatarBg, victim);
        KillFeedFigure.Face(imgAssist, imgAssistAvatarBg, assist);
    }

    IEnumerator Slide(Color team, bool isAboutMe, Action? callback)
    {
        (OnDestroyedCallback, isSequenceDone) = (callback, false);
        imgBg.Color = team with { A = kSeeThrough };
        (mMePlayerBg.Active, Node.Active) = (isAboutMe, true);
        float inwards = mRect.Pivot.X > 0 ? -1 : 1;
        mRect.Position = mRect.Position with { X = inwards * kOutside };
        yield return mRect.SlideTo(inwards * kInside, null, kSlides).With(Ease.OutBack);
        yield return Wait.Seconds(duration / 2);
        if (!IsPressed()) yield return Wait.Seconds(duration / 2);
        mRect.SlideTo(inwards * kOutside, null, kSlides).OnEnd(DestroyStatus);
        yield return Wait.Until(() => isSequenceDone);
    }

    void DestroyStatus()
    {
        (isSequenceDone, Node.Active) = (true, false);
        OnDestroyedCallback?.Invoke();
    }
}
