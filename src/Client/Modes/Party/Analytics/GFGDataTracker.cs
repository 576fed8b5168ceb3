using Client;
using Protocol.Rooms;

namespace QZ.Core;

/// <summary>Collects analytics data of Coin Frenzy: the squad's score, and the number of rounds in which the player chose a tile.</summary>
public sealed class GFGDataTracker(GameManager gameManager, AcsEventSystem acsEventSystem, RoundDataTracker.RoundDataFetchedDel onRoundDataFetched)
    : PartyRoundTracker(gameManager, acsEventSystem, onRoundDataFetched)
{
    int playerActions;

    public override string dataTrackerId => Ids.GFG_STATUS;
    protected override string StartStatus => Statuses.GG_ROUND_OVERLAY;
    protected override string EndStatus => Statuses.GG_POINT_FEEDBACK_STAGE;

    // All teams are in the same round.
    protected override bool IsLaterRound => Room.FindOne(Types.TEAM, Ids.TEAM_IDS[0]).FindOne<GoForGold>(Types.GO_FOR_GOLD)?.roundNo > 1;
    protected override bool GameEliminatesPlayers => false;

    protected override void OnStatus(string status)
    {
        // Despite its name, this stage comes after the choice.
        if (status == Statuses.GG_PLATFORM_EDIT_STAGE && HasChosenTile()) playerActions++;
    }

    // Tiles are counted from 1.
    bool HasChosenTile() => Room.MyPlayer().GetGFGPosition()?.nPosition >= 1;

    protected override void RaiseRoundEnd(State state)
    {
        SetRoundData("goldGrabbed", state.GetSquadActorOfActor(state.MyPlayer()).ScoreCurrentMiniGame(dataTrackerId)?.Score ?? 0);
        SetRoundData("totalPlayerActions", playerActions);
        base.RaiseRoundEnd(state);
    }
}
