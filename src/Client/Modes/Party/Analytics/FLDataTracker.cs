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

    /// <summary>Who was hit a wave ago sits this one out.</summary>
    protected override void OnStatus(string status)
    {
        if (status == Statuses.FL_SPIN_STAGE && Room is { } state) prevEliminatedCount = CountOut(state);
    }

    static int CountOut(State state) => state.Players().Count(player => player.IsEleminated());

    protected override void RaiseRoundEnd(State state)
    {
        int taken = Math.Max(0, CountOut(state) - prevEliminatedCount);
        SetRoundData($"wave{state.Game().FindOne<FloorIsLava>(Types.FLOORISLAVA)?.waveNo ?? 1}Eliminated", taken);
        base.RaiseRoundEnd(state);
    }
}
