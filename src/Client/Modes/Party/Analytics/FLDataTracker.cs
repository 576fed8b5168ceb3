using Client;
using Protocol.Rooms;

namespace QZ.Core;

/// <summary>Collects analytics data of Floor is Lava: how many players each wave eliminates.</summary>
public sealed class FLDataTracker(GameManager gameManager, AcsEventSystem acsEventSystem, RoundDataTracker.RoundDataFetchedDel onRoundDataFetched)
    : PartyRoundTracker(gameManager, acsEventSystem, onRoundDataFetched)
{
    int prevEliminatedCount;

    public override string dataTrackerId => Ids.FIL_STATUS;
    protected override string StartStatus => Statuses.FL_WAVE_OVERLAY;
    protected override string EndStatus => Statuses.FL_RETURN_STAGE;

    /// <summary>Always true: the first wave creates the status with <see cref="StartStatus"/>, so only later waves change it to that.</summary>
    protected override bool IsLaterRound => true;

    /// <summary>When the wheel starts, counts the players who are already out: this wave can't eliminate them.</summary>
    protected override void OnStatus(string status)
    {
        if (status == Statuses.FL_SPIN_STAGE && Room is { } state) prevEliminatedCount = CountEliminated(state);
    }

    static int CountEliminated(State state) => state.Players().Count(player => player.IsEleminated());

    protected override void RaiseRoundEnd(State state)
    {
        int eliminated = Math.Max(0, CountEliminated(state) - prevEliminatedCount);
        int wave = state.Game().FindOne<FloorIsLava>(Types.FLOORISLAVA)?.waveNo ?? 1;
        SetRoundData($"wave{wave}Eliminated", eliminated);
        base.RaiseRoundEnd(state);
    }
}
