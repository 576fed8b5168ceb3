using Client;

namespace Quorrels.ZombieMode;

/// <summary>Finds the player's hero if it is near and not knocked out. In a bush it is noticed only from close up, unless it shoots.</summary>
public sealed class NodeSetToyPrey : TreeTask
{
    /// <summary>Distance at which a toy notices a hero in a bush. If toys noticed nobody there, players who shoot and hide again could never be hurt.</summary>
    const float kSightIntoBush = 4;

    public SharedVariable<float> sight = new();
    public SharedVariable<Node?> prey = new();

    public override TreeStatus OnUpdate()
    {
        prey.Value = FindHero();
        return prey.Value is null ? TreeStatus.Failure : TreeStatus.Success;
    }

    Node? FindHero()
    {
        if (PWTutorialGameManager.Instance?.mainPlayer is not { InputController: { PlayerHealth.Current: > 0 } controls } player) return null;
        bool isNoticed = Vector2.Distance(player.Node.WorldPosition, Node.WorldPosition) < SightOf(controls);
        return isNoticed ? player.Node : null;
    }

    float SightOf(PWInputController controls)
    {
        bool isHidden = GameManager.GetInstance().IsHidden && !controls.IsWeaponUse();
        return isHidden ? Math.Min(kSightIntoBush, sight.Value) : sight.Value;
    }
}
