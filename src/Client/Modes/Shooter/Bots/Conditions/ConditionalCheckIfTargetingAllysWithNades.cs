using Client;

namespace Quorrels.AI;

/// <summary>Whether a grenade at the point would hit neither the bot nor an ally. The name suggests the opposite.</summary>
public sealed class ConditionalCheckIfTargetingAllysWithNades : Conditional
{
    public SharedPwInputControllerList controllerList = new();
    public SharedPwInputController currentPlayer = new();
    public SharedCharacterHandleThrowableWeapon throwableWeapon = new();
    public SharedVariable<Vector2> dropPoint = new();

    protected override bool Holds
    {
        get
        {
            if (throwableWeapon.Value.CurrThrowableWeapon?.GetProjectileConfigData().AreaOfEffectRange is not { } blast) return false;
            // The bot is in its own squad, so it counts as an ally.
            var allies = controllerList.Value.Where(other => other.IsAlive() && currentPlayer.Value!.IsAllyOf(other));
            return allies.All(ally => Vector2.Distance(ally.Node.WorldPosition, dropPoint.Value) >= blast);
        }
    }
}
