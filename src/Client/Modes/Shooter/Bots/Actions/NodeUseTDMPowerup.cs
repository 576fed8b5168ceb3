using Client;

namespace Quorrels.AI;

/// <summary>Uses the power-up that he carries, if his level may.</summary>
public sealed class NodeUseTDMPowerup : TreeTask
{
    public SharedPwInputController controller = new();

    public override void OnStart()
    {
        if (Node.Get<BotDifficultyConfigurator>()?.AIData is not { CanUsePowerUp: false } && controller.Value!.CanActivatePowerUp())
            controller.Value!.GetPositionListener()?.ExecuteTDMPowerupsForBots();
    }
}
