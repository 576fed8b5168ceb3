/*
 * Gives the base tracker the statuses that open and close a Pass the Bomb round.
 */
using Client;
using Protocol.Rooms;

namespace QZ.Core;

/// <summary>Reports the rounds of Pass the Bomb to analytics.</summary>
public sealed class PTBDataTracker(GameManager gameManager, AcsEventSystem acsEventSystem, RoundDataTracker.RoundDataFetchedDel onRoundDataFetched)
    : PartyRoundTracker(gameManager, acsEventSystem, onRoundDataFetched)
{
    public override string dataTrackerId => Ids.PTB_STATUS;
    protected override string StartStatus => Statuses.PB_ROUND_OVERLAY;
    protected override string EndStatus => Statuses.PB_POINT_FEEDBACK_STAGE;
    /// <summary>
    /// Round 1 gives false and round 2 true; missing game data also gives false, since null &gt; 1
    /// is false.
    /// </summary>
    protected override bool IsLaterRound => Room.Game().FindOne<PassTheBombGameData>(Types.PASSTHEBOMBGAMEDATA)?.roundNumber > 1;
}
