using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Despite its name, uses a health power-up, and only while the bot is down.</summary>
public sealed class NodeBRNadePowerup : TreeTask
{
    public SharedPwInputController PwInputController = new();

    public override void OnStart()
    {
        if (PwInputController.Value is { } me && me.Actor.IsDown()) me.BotBRHealthHeal();
    }
}
