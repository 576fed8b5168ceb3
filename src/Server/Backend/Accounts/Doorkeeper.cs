using Grpc.Core;

namespace Server;

/// <summary>Limits how many accounts can be created from one network, and how often somebody there can try to restore an account with a wrong proof.</summary>
public sealed class Doorkeeper(ServerClock clock)
{
    static readonly TimeSpan sTenMinutes = TimeSpan.FromMinutes(10), sDay = TimeSpan.FromDays(1);

    // A school class behind one connection may start together, and a whole school or a large party in one day.
    readonly Door _newAccounts = new(most: 60, sTenMinutes), _newAccountsOfDay = new(most: 600, sDay);
    readonly Door _wrongProofs = new(most: 20, sTenMinutes);

    public bool LetsRegister(ServerCallContext context) => !_newAccounts.IsShut(context, clock.Steady) && !_newAccountsOfDay.IsShut(context, clock.Steady);

    public void CountRegistration(ServerCallContext context)
    {
        _newAccounts.Count(context, clock.Steady);
        _newAccountsOfDay.Count(context, clock.Steady);
    }

    public bool LetsProve(ServerCallContext context) => !_wrongProofs.IsShut(context, clock.Steady);

    public void CountWrongProof(ServerCallContext context) => _wrongProofs.Count(context, clock.Steady);

    /// <summary>
    /// Counts attempts by household and by the larger network around it. Somebody with many addresses, as on a rented server, gets no more attempts
    /// than a few households.
    /// </summary>
    sealed class Door(int most, TimeSpan span)
    {
        const int kHouseholdsPerNetwork = 4;

        readonly Attempts _household = new(most, span), _network = new(kHouseholdsPerNetwork * most, span);

        public bool IsShut(ServerCallContext context, DateTimeOffset now) =>
            _household.IsSpent(Callers.HouseholdOf(context), now) || _network.IsSpent(Callers.NetworkAround(context), now);

        public void Count(ServerCallContext context, DateTimeOffset now)
        {
            _household.Count(Callers.HouseholdOf(context), now);
            _network.Count(Callers.NetworkAround(context), now);
        }
    }
}
