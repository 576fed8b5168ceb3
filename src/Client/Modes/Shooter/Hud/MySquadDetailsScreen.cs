using Protocol.Rooms;

namespace Client;

/// <summary>My squad in a royale: who stands, who is down, who is gone.</summary>
public sealed class MySquadDetailsScreen : ActorCompListener
{
    const float kFeedBelow = -664;

    [Field] Node mSquadDetails = null!;
    [Field] Node m_Content = null!;
    [Field] Template pfab_SquadDetail = null!;
    [Field] Panel imgSqudbg = null!;
    [Field] Image mSign = null!;
    [Field] Label txtSqudName = null!;
    [Field] Label txtSquadRank = null!;
    [Field] Node? mFeed;

    bool isDisplayedSquadInfo, canShowSquadRank = true;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    protected override void OnFirstFrame()
    {
        mSquadDetails.Active = false;
        txtSquadRank.Text = "";
    }

    protected override void OnFrame()
    {
        if (isDisplayedSquadInfo || !Game.IsSquadBRGameMode() || Room.MyPlayer() is not { } me || me.IsSpectator() || Room.MatchStatus() != Statuses.PW_IN_MINIGAME) return;
        isDisplayedSquadInfo = true;
        mSquadDetails.Active = true;
        if (mFeed is not null) mFeed.Rect!.Position = new(mFeed.Rect.Position.X, kFeedBelow);
        DisplaySquad(me);
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type == Types.LIVE && isDisplayedSquadInfo && Room.IsMatchRunning()) ShowSquadRank();
    }

    void DisplaySquad(Actor me)
    {
        var squad = Room.GetMySquadInfo();
        imgSqudbg.Color = SquadBattleRoyalInfo.ColorOf(squad);
        mSign.Sprite = SquadBattleRoyalInfo.SignOf(me.PlayerIds()?.SquadId);
        txtSqudName.Text = SquadBattleRoyalInfo.NameOf(squad).ToUpperInvariant();
        var players = Room.GetMySquadPlayers() ?? [];
        foreach (Actor player in players.AsEnumerable().Reverse().OrderByDescending(player => player.IsMe()))
            pfab_SquadDetail.Make(m_Content).Get<SquadDetailScript>()!.SetSquadDetail(player, players.IndexOf(player) + 1, imgSqudbg.Color);
    }

    void ShowSquadRank()
    {
        string? mine = Room.MyPlayer().PlayerIds()?.SquadId;
        if (!canShowSquadRank || Room.IsSquadAlive(mine)) return;
        canShowSquadRank = false;
        m_Content.Active = false;
        txtSquadRank.Text = $"{ScriptLocalization.Get("YOUR SQUAD RANKED")} <size=75>#{Room.GetSquadRank(mine)}</size>";
    }
}
