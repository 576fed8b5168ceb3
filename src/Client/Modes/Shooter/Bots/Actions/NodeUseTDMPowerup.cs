using Client;

namespace Quorrels.AI;

/// <summary>Uses the power-up that the bot carries, if its difficulty level allows that.</summary>
public sealed class NodeUseTDMPowerup : TreeTask
{
    public SharedPwInputController controller = new();

    public override void OnStart()
    {
        bool isAllowed = Node.Get<BotDifficultyConfigurator>()?.AIData?.CanUsePowerUp ?? true;
        if (isAllowed && controller.Value!.CanActivatePowerUp()) controller.Value!.GetPositionListener()?.ExecuteTDMPowerupsForBots();
    }
}
