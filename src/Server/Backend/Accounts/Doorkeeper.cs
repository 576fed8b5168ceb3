using Grpc.Core;

namespace Server;

/// <summary>Slows down whoever makes accounts or tries proofs by the thousand from one place.</summary>
public sealed class Doorkeeper(ServerClock clock)
{
    // a school class behind one line may begin together
    readonly Attempts _newAccounts = new(most: 60, TimeSpan.FromMinutes(10));
    readonly Attempts _wrongProofs = new(most: 20, TimeSpan.FromMinutes(10));

    public bool LetsRegister(ServerCallContext context) => !_newAccounts.IsSpent(Callers.PlaceOf(context), clock.Steady);

    public void Registered(ServerCallContext context) => _newAccounts.Count(Callers.PlaceOf(context), clock.Steady);

    public bool LetsProve(ServerCallContext context) => !_wrongProofs.IsSpent(Callers.PlaceOf(context), clock.Steady);

    public void ProvedWrong(ServerCallContext context) => _wrongProofs.Count(Callers.PlaceOf(context), clock.Steady);
}
