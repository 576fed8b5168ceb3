using static Quorrels.AI.ConditionalAbilityAvailableCheck;

namespace Quorrels.AI;

/// <summary>
/// Succeeds without doing anything, so that a selector doesn't go on to use the power-up. Another branch of the tree uses it. Throws if the type doesn't exist.
/// </summary>
public sealed class NodeUsePowerup : TreeTask
{
    public PowerupType powerupType;

    public override void OnStart()
    {
        if (!Enum.IsDefined(powerupType)) throw new ArgumentOutOfRangeException(nameof(powerupType), powerupType, null);
    }
}
