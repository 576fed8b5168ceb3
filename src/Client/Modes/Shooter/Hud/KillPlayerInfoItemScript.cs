using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>An entry of the kill feed: killer, victim and assistant. If the storm was the cause, the victim stands alone in the killer's place.</summary>
public sealed class KillPlayerInfoItemScript : Component
{
    const float kHiddenX = -700, kShownX = 24, kSlideTime = 0.3f, kBackgroundAlpha = 0xB9 / 255f;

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

    /// <summary>Whole figures instead of the faces. They are null in a match, whose feed has no space for them.</summary>
    [Field] Skeleton? killerSpine;
    [Field] Skeleton? victimSpine;
    [Field] Skeleton? assistSpine;
    [Field] float duration = 2;

    Action? OnDestroyedCallback;
    bool isSequenceDone;

    /// <summary>Returns whether other entries are waiting. If so, this entry disappears sooner.</summary>
    public Func<bool> AreOthersWaiting { get; set; } = () => false;

    public IEnumerator Initialize(string killerId, string victimId, string assistId, Action? callback)
    {
        Actor? killer = Find(killerId), victim = Find(victimId), assist = Find(assistId);
        KillFeedFigure.ShowName(killerName, imgKillerItsMe, killer);
        KillFeedFigure.ShowName(victimName, imgVictimItsMe, victim);
        KillFeedFigure.ShowName(assistName, imgAssistItsMe, assist);
        Show(killer, victim, assist);
        // All squads of a battle royale are shown in blue, but the loss of a squad mate should look like bad news.
        bool isLoss = GameManager.GetInstance().IsBRGameMode() && victim.IsInMySquad();
        Color team = isLoss ? TeamSides.ColorOf(TeamSides.kRed) : TeamSides.ColorOf(killer);
        bool isAboutMe = killer.IsMe() || victim.IsMe();
        return Slide(team, isAboutMe, callback);
    }

    /// <summary>Shows that the storm has knocked out a player.</summary>
    public IEnumerator Initialize(string playerId, Action? callback)
    {
        Actor? victim = Find(playerId);
        KillFeedFigure.ShowName(killerName, imgKillerItsMe, victim);
        Show(killer: victim, victim: null, assist: null);
        // Always blue, whatever the victim's squad.
        Color blue = TeamSides.ColorOf(Ids.SQUADB);
        return Slide(blue, isAboutMe: victim.IsMe(), callback);
    }

    /// <summary>Makes the entry come in from the right edge from now on.</summary>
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
        KillFeedFigure.ShowFace(imgKiller, imgKillerAvatarBg, killer);
        KillFeedFigure.ShowFace(imgVictim, imgVictimAvatarBg, victim);
        KillFeedFigure.ShowFace(imgAssist, imgAssistAvatarBg, assist);
    }

    IEnumerator Slide(Color team, bool isAboutMe, Action? callback)
    {
        OnDestroyedCallback = callback;
        isSequenceDone = false;
        imgBg.Color = team with { A = kBackgroundAlpha };
        mMePlayerBg.Active = isAboutMe;
        Node.Active = true;
        float inwards = mRect.Pivot.X > 0 ? -1 : 1;
        mRect.Position = mRect.Position with { X = inwards * kHiddenX };
        yield return mRect.SlideTo(inwards * kShownX, y: null, kSlideTime).With(Ease.OutBack);
        yield return Wait.Seconds(duration / 2);
        if (!AreOthersWaiting()) yield return Wait.Seconds(duration / 2);
        mRect.SlideTo(inwards * kHiddenX, y: null, kSlideTime).OnEnd(DestroyStatus);
        yield return Wait.Until(() => isSequenceDone);
    }

    /// <summary>Called when the entry has slid out. Despite the name, it isn't destroyed, but reused for the next message.</summary>
    void DestroyStatus()
    {
        isSequenceDone = true;
        Node.Active = false;
        OnDestroyedCallback?.Invoke();
    }
}
