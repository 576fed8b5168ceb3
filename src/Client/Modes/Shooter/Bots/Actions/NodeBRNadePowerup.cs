using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Takes a heart out of his pocket while he is down, whatever the name says.</summary>
public sealed class NodeBRNadePowerup : TreeTask
{
    public SharedPwInputController PwInputController = new();

    public override void OnStart()
    {
        if (PwInputController.Value is { } me && me.Actor.IsDown()) me.BotBRHealthHeal();
    }
}
