using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Uses a health power-up while the bot is down, despite its name.</summary>
public sealed class NodeBRNadePowerup : TreeTask
{
    public SharedPwInputController PwInputController = new();

    public override void OnStart()
    {
        if (PwInputController.Value is { } me && me.Actor.IsDown()) me.BotBRHealthHeal();
    }
}
