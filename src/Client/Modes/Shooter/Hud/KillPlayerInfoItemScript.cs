using Protocol.Rooms;

namespace Client;

/// <summary>One line of the kill feed.</summary>
public sealed class KillPlayerInfoItemScript : Component
{
    const float kOutside = -900, kInside = 24, kSlides = 0.3f, kSeeThrough = 0xB9 / 255f;

    [Field] Panel imgBg = null!;
    [Field] KillFeedFigure mKiller = null!;
    [Field] KillFeedFigure? mVictim;
    [Field] KillFeedFigure? mAssist;
    [Field] Node mMePlayerBg = null!;
    [Field] float duration = 2;

    static State? Room => GameManager.GetInstance().GameData.State;

    /// <summary>Slides in, stays, and is gone when the tween ends.</summary>
    public Tween Initialize(string killerId, string victimId, string assistId)
    {
        Actor? killer = Find(killerId), victim = Find(victimId);
        mKiller.Show(killer);
        mVictim?.Show(victim);
        mAssist?.Show(Find(assistId));
        return Slide(TeamSides.ColorOf(killer), killer.IsMe() || victim.IsMe());
    }

    /// <summary>The storm got him.</summary>
    public Tween Initialize(string playerId)
    {
        Actor? victim = Find(playerId);
        mKiller.Show(victim);
        return Slide(Util.GetColor(GameManager.GetPumbleWarSquardColorCode(Ids.SQUADB)), victim.IsMe());
    }

    static Actor? Find(string id) => id.Length == 0 ? null : Room.FindOne(Types.PLAYER, id) ?? Room.FindOne(Types.LEFT_PLAYER, id);

    Tween Slide(Color team, bool isAboutMe)
    {
        imgBg.Color = team with { A = kSeeThrough };
        (mMePlayerBg.Active, Node.Active) = (isAboutMe, true);
        Rect.Position = Rect.Position with { X = kOutside };
        return Tween.Row(Rect.SlideTo(kInside, null, kSlides).With(Ease.OutBack), Tween.Wait(duration), Rect.SlideTo(kOutside, null, kSlides), Tween.Call(DestroyStatus));
    }

    void DestroyStatus() => Node.Active = false;
}
