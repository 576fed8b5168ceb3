using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Do enough of his friends still stand?</summary>
public sealed class ConditionalAllyCountLiveCheck : Conditional
{
    public SharedPwInputControllerList allyInputcontrollerList = new();
    public SharedPwInputController currentPlayer = new();
    public int aliveThreashold;

    protected override bool Holds =>
        allyInputcontrollerList.Value.Count(ally => ally != currentPlayer.Value && ally.IsAlive()
            && ally.Actor.GetCTFPlayer() is { isKilled: false }) >= aliveThreashold;
}
