using static Quorrels.AI.ConditionalAbilityAvailableCheck;

namespace Quorrels.AI;

/// <summary>Ends the branch of a power-up that needs no button; a kind that does not exist is a mistake in the tree.</summary>
public sealed class NodeUsePowerup : TreeTask
{
    public PowerupType powerupType;

    public override void OnStart()
    {
        if (!Enum.IsDefined(powerupType)) throw new ArgumentOutOfRangeException(nameof(powerupType), powerupType, null);
    }
}
