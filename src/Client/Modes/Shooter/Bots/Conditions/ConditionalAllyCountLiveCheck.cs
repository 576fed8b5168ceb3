using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Whether at least <see cref="aliveThreashold"/> allies of the bot aren't knocked out.</summary>
public sealed class ConditionalAllyCountLiveCheck : Conditional
{
    public SharedPwInputControllerList allyInputcontrollerList = new();
    public SharedPwInputController currentPlayer = new();
    public int aliveThreashold;

    protected override bool Holds => allyInputcontrollerList.Value.Count(Counts) >= aliveThreashold;

    bool Counts(PWInputController ally) =>
        ally != currentPlayer.Value && ally.IsAlive() && ally.Actor.GetCTFPlayer() is { isKilled: false };
}
