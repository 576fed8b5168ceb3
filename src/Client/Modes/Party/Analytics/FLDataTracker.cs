using Client;
using Protocol.Rooms;

namespace QZ.Core;

/// <summary>Counts how many each wave of lava takes.</summary>
public sealed class FLDataTracker(GameManager gameManager, AcsEventSystem acsEventSystem, RoundDataTracker.RoundDataFetchedDel onRoundDataFetched)
    : PartyRoundTracker(gameManager, acsEventSystem, onRoundDataFetched)
{
    int prevEliminatedCount;

    public override string dataTrackerId => Ids.FIL_STATUS;
    protected override string StartStatus => Statuses.FL_WAVE_OVERLAY;
    protected override string EndStatus => Statuses.FL_RETURN_STAGE;
    protected override bool IsLaterRound => true;

    protected override void RaiseRoundEnd(State state)
    {
        int taken = Math.Max(0, state.Players().Count(player => player.IsEleminated()) - prevEliminatedCount);
        prevEliminatedCount += taken;
        SetRoundData($"wave{state.Game().FindOne<FloorIsLava>(Types.FLOORISLAVA)?.waveNo ?? 1}Eliminated", taken);
        base.RaiseRoundEnd(state);
    }
}
