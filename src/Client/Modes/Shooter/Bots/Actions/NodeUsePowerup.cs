using static Quorrels.AI.ConditionalAbilityAvailableCheck;

namespace Quorrels.AI;

/// <summary>
/// Succeeds without doing anything. A selector then doesn't use the power-up, because another branch of the tree does. Throws if the type doesn't exist.
/// </summary>
public sealed class NodeUsePowerup : TreeTask
{
    public PowerupType powerupType;

    public override void OnStart()
    {
        if (!Enum.IsDefined(powerupType)) throw new ArgumentOutOfRangeException(nameof(powerupType), powerupType, null);
    }
}
