using Grpc.Core;

namespace Server;

/// <summary>Slows down whoever makes accounts or tries proofs by the thousand from one place.</summary>
public sealed class Doorkeeper(ServerClock clock)
{
    static readonly TimeSpan sSoon = TimeSpan.FromMinutes(10), sDay = TimeSpan.FromDays(1);

    // a school class behind one line may begin together, and a whole school or a large party in one day
    readonly Door _newAccounts = new(most: 60, sSoon), _newAccountsOfDay = new(most: 600, sDay);
    readonly Door _wrongProofs = new(most: 20, sSoon);

    public bool LetsRegister(ServerCallContext context) => !_newAccounts.IsShut(context, clock.Steady) && !_newAccountsOfDay.IsShut(context, clock.Steady);

    public void Registered(ServerCallContext context)
    {
        _newAccounts.Count(context, clock.Steady);
        _newAccountsOfDay.Count(context, clock.Steady);
    }

    public bool LetsProve(ServerCallContext context) => !_wrongProofs.IsShut(context, clock.Steady);

    public void ProvedWrong(ServerCallContext context) => _wrongProofs.Count(context, clock.Steady);

    /// <summary>Who has many households to call from, as with a hired machine, gets through no oftener than a few of them.</summary>
    sealed class Door(int most, TimeSpan span)
    {
        const int kHouseholds = 4;

        readonly Attempts _household = new(most, span), _street = new(kHouseholds * most, span);

        public bool IsShut(ServerCallContext context, DateTimeOffset now) =>
            _household.IsSpent(Callers.PlaceOf(context), now) || _street.IsSpent(Callers.SurroundingsOf(context), now);

        public void Count(ServerCallContext context, DateTimeOffset now)
        {
            _household.Count(Callers.PlaceOf(context), now);
            _street.Count(Callers.SurroundingsOf(context), now);
        }
    }
}
