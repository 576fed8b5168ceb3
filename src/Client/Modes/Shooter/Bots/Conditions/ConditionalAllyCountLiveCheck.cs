using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Whether enough allies are not knocked out. The bot itself doesn't count.</summary>
public sealed class ConditionalAllyCountLiveCheck : Conditional
{
    public SharedPwInputControllerList allyInputcontrollerList = new();
    public SharedPwInputController currentPlayer = new();
    public int aliveThreashold;

    protected override bool Holds =>
        allyInputcontrollerList.Value.Count(ally => ally != currentPlayer.Value && ally.IsAlive()
            && ally.Actor.GetCTFPlayer() is { isKilled: false }) >= aliveThreashold;
}
