/*
 * Spends the equipped power-up, by throwing a grenade or by reporting the activation of any other
 * kind. It returns success even if nothing was used, so a sequence goes on.
 */
using Client;

namespace Quorrels.AI;

/// <summary>Uses the power-up in his hand; a grenade is thrown at whom he sees.</summary>
public sealed class NodeUseTDMPowerup : BotTask
{
    public override TreeStatus OnUpdate()
    {
        if (Me.Node.Get<PWInputController>() is not { } controls) return TreeStatus.Success;
        string held = controls.Player.GetPowerUpEquippedV2();
        if (held == Protocol.Rooms.Powerup.GRENADE)
        {
            // Without a visible enemy, a thrower or a reachable point, nothing is thrown in this
            // update.
            if (Brain.SeesEnemy && controls.Thrower is { } thrower && thrower.CanThrowOnPoint(Brain.EnemyPlace)) thrower.ThrowOnPoint(Brain.EnemyPlace);
        }
        else if (held.Length > 0 && controls.CanActivatePowerUp())
        {
            controls.SendPowerUpActivatedData();
        }
        return TreeStatus.Success;
    }
}
