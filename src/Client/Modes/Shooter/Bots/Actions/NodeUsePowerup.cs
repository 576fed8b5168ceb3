using static Quorrels.AI.ConditionalAbilityAvailableCheck;

namespace Quorrels.AI;

/// <summary>
/// Succeeds without using the power-up, so that a selector around this task tries no further branches. In this way, bots keep their grenades until another part
/// of the tree throws them.
/// </summary>
public sealed class NodeUsePowerup : TreeTask
{
    public PowerupType powerupType;

    public override void OnStart()
    {
        if (!Enum.IsDefined(powerupType)) throw new ArgumentOutOfRangeException(nameof(powerupType), powerupType, message: null);
    }
}
