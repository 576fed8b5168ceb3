using Protocol.Rooms;

namespace Client;

/// <summary>One line of the kill feed.</summary>
public sealed class KillPlayerInfoItemScript : Component
{
    const float kOutside = -700, kSlides = 0.3f, kStays = 2;

    [Field] Panel imgBg = null!;
    [Field] Label killerName = null!;
    [Field] Label victimName = null!;
    [Field] Label? assistName;
    [Field] Image imgKiller = null!;
    [Field] Image? imgVictim;
    [Field] Image? imgAssist;
    [Field] Image? mSign;
    [Field] Node mMePlayerBg = null!;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    /// <summary>Slides in, stays, and is gone when this ends.</summary>
    public Tween Initialize(string killerId, string victimId, string assistId)
    {
        Actor? killer = Find(killerId), victim = Find(victimId), assist = Find(assistId);
        bool byStorm = killer is null || killerId == victimId;
        Name(killerName, byStorm ? null : killer);
        imgKiller.Node.Active = !byStorm;
        if (mSign is not null) mSign.Sprite = Content.Get<Sprite>(byStorm ? "kill_storm" : "kill");
        Name(victimName, victim);
        if (assistName is not null) Name(assistName, assist);
        imgKiller.Sprite = HeroFaces.Of(killer);
        if (imgVictim is not null) imgVictim.Sprite = HeroFaces.Of(victim);
        if (imgAssist is not null) imgAssist.Sprite = HeroFaces.Of(assist);
        killer ??= victim;
        string? squad = killer.PlayerIds()?.SquadId;
        if (Game.isSwitchTeamColor) squad = killer.IsInMySquad() ? "sB" : "sR";
        imgBg.Color = Util.GetColor(GameManager.GetPumbleWarSquardColorCode(squad)) with { A = 0.73f };
        mMePlayerBg.Active = killer.IsMe() || victim.IsMe();
        Node.Active = true;
        Rect.Position = new(kOutside, Rect.Position.Y);
        return Tween.Row(Rect.SlideTo(24, null, kSlides).With(Ease.OutBack), Tween.Wait(kStays), Rect.SlideTo(kOutside, null, kSlides));
    }

    static Actor? Find(string id) => id.Length == 0 ? null : Room.FindOne(Types.PLAYER, id) ?? Room.FindOne(Types.LEFT_PLAYER, id);

    static void Name(Label label, Actor? player)
    {
        label.Text = player.IsMe() ? QZ_UI_Screen_Strings.YOU.ToUpperInvariant() : Label.Escape((player.Avatar()?.DisplayName ?? "").ToUpperInvariant());
        label.Color = player.IsMe() ? Color.Parse("#60FF00")!.Value : Color.White;
    }
}
