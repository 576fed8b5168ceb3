using Client;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace QZ.Core;

/// <summary>Base class for analytics of a Pool Party game. Reports its rounds, and when the local player is eliminated.</summary>
public abstract class PartyRoundTracker(GameManager gameManager, AcsEventSystem acsEventSystem, RoundDataTracker.RoundDataFetchedDel onRoundDataFetched)
    : ACSRoundDataTracker(gameManager, acsEventSystem, onRoundDataFetched)
{
    protected abstract string StartStatus { get; }
    protected abstract string EndStatus { get; }

    /// <summary>True if a change to <see cref="StartStatus"/> begins a later round. The first round is reported when the game's status appears.</summary>
    protected abstract bool IsLaterRound { get; }
    protected virtual bool GameEliminatesPlayers => true;

    protected virtual void OnStatus(string status) { }
    protected virtual void RaiseRoundEnd(State state) => OnRoundDataFetched(isRoundEnd: true);

    protected override void OnActorCompAdded(object? sender, ActorCompAddedEventArgs args)
    {
        if (StatusOf(args.CompAdded) == StartStatus) OnRoundDataFetched(isRoundEnd: false);
    }

    protected override void OnActorCompUpdated(object? sender, ActorCompUpdatedEventArgs args)
    {
        if (Room is not { } state) return;
        if (StatusOf(args.CompUpdated) is { } status)
        {
            if (status == EndStatus) RaiseRoundEnd(state);
            else if (status == StartStatus && IsLaterRound) OnRoundDataFetched(isRoundEnd: false);
            else OnStatus(status);
        }
        else if (GameEliminatesPlayers && IsMyElimination(args))
        {
            QZGameAnalyticsDataHandler.Instance.PlayerDeathReason = QZPlayerDeathReason.eEliminated;
            QZGameAnalyticsDataHandler.LogPlayerDeathEvent();
        }
    }

    static bool IsMyElimination(ActorCompUpdatedEventArgs args) =>
        args.CompUpdated.Type == Types.ELIMINATED && args.Actor.IsMe() && args.Actor.IsEleminated();

    string? StatusOf(Comp comp) => comp.Data is Status status && comp.Id == dataTrackerId ? status.CurrentStatus : null;
}
