using static Quorrels.AI.ConditionalAbilityAvailableCheck;

namespace Quorrels.AI;

/// <summary>Succeeds without doing anything. Keeps the tree from using a power-up that another branch handles. Throws if the type doesn't exist.</summary>
public sealed class NodeUsePowerup : TreeTask
{
    public PowerupType powerupType;

    public override void OnStart()
    {
        if (!Enum.IsDefined(powerupType)) throw new ArgumentOutOfRangeException(nameof(powerupType), powerupType, null);
    }
}
