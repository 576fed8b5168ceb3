using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Uses a speed power-up, unless the bot is down.</summary>
public sealed class NodeBRSpeedPowerup : TreeTask
{
    public SharedPwInputController PwInputController = new();

    public override void OnStart()
    {
        if (PwInputController.Value is { } me && !me.Actor.IsDown()) me.BotBRSpeedPowerup();
    }
}
