using Protocol.Rooms;

namespace Client;

/// <summary>My squad in a royale: who stands, who is down, who is gone.</summary>
public sealed class MySquadDetailsScreen : ActorCompListener
{
    const float kFeedBelow = -716;

    [Field] Node mSquadRankBg = null!;
    [Field] Node mContentGrid = null!;
    [Field] SquadBattleRoyalInfo squadColorInfo = null!;
    [Field] Node mSquadDetails = null!;
    [Field] Label txtSquadRank = null!;
    [Field] Template pfab_SquadDetail = null!;
    [Field] SquadNameWidget mSquadNamebg = null!;
    [Field] Image mSign = null!;

    bool isDisplayedSquadInfo, canShowSquadRank = true;

    static State? Room => GameManager.GetInstance().GameData.State;

    protected override void OnLateFrame()
    {
        if (isDisplayedSquadInfo || Room.MyPlayer() is not { } myActor || myActor.IsSpectator() || !Room.IsMatchRunning()) return;
        isDisplayedSquadInfo = mSquadDetails.Active = true;
        if (SideKillPlayerInfoPopupScript.Instance is { } feed) feed.Rect.Position = feed.Rect.Position with { Y = kFeedBelow };
        DisplaySquad(myActor);
    }

    protected override void OnActorCompUpdated(ActorCompUpdatedEventArgs e)
    {
        if (e.CompUpdated.Type == Types.LIVE && isDisplayedSquadInfo && Room.IsMatchRunning()) ShowSquadRank();
    }

    void DisplaySquad(Actor me)
    {
        mSquadNamebg.SetSquadName(me);
        mSign.Sprite = squadColorInfo.SignOf(me);
        foreach (Actor player in (Room.GetMySquadPlayers() ?? []).OrderByDescending(player => player.IsMe()))
            pfab_SquadDetail.Make(mContentGrid).Get<SquadDetailScript>()!.SetSquadDetail(player, squadColorInfo);
    }

    void ShowSquadRank()
    {
        string? mine = Room.MyPlayer().PlayerIds()?.SquadId;
        if (!canShowSquadRank || Room.IsSquadAlive(mine)) return;
        (canShowSquadRank, mContentGrid.Active, mSquadRankBg.Active) = (false, false, true);
        txtSquadRank.Text = $"{ScriptLocalization.Get("YOUR SQUAD RANKED")} <size=75>#{Room.GetSquadRank(mine)}</size>";
    }
}
