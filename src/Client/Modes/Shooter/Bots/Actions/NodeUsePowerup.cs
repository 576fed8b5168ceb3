using static Quorrels.AI.ConditionalAbilityAvailableCheck;

namespace Quorrels.AI;

/// <summary>Succeeds without doing anything, which ends a branch of the tree for a power-up that is used elsewhere. Throws if the type doesn't exist.</summary>
public sealed class NodeUsePowerup : TreeTask
{
    public PowerupType powerupType;

    public override void OnStart()
    {
        if (!Enum.IsDefined(powerupType)) throw new ArgumentOutOfRangeException(nameof(powerupType), powerupType, null);
    }
}
