using Client;

namespace Quorrels.ZombieMode;

/// <summary>Finds the player's hero if it is near and not knocked out. In a bush it is noticed only from close up, unless it shoots.</summary>
public sealed class NodeSetToyPrey : TreeTask
{
    /// <summary>Distance at which a toy notices a hero in a bush. Otherwise, players who shoot and hide again could never be hurt.</summary>
    const float kSightIntoBush = 4;

    public SharedVariable<float> sight = new();
    public SharedVariable<Node?> prey = new();

    public override TreeStatus OnUpdate()
    {
        prey.Value = PWTutorialGameManager.Instance?.mainPlayer is { InputController: { PlayerHealth.Current: > 0 } controls, Node: var hero }
            && Vector2.Distance(hero.WorldPosition, Node.WorldPosition) < SightOf(controls) ? hero : null;
        return prey.Value is null ? TreeStatus.Failure : TreeStatus.Success;
    }

    float SightOf(PWInputController controls) =>
        GameManager.GetInstance().IsHidden && !controls.IsWeaponUse() ? Math.Min(kSightIntoBush, sight.Value) : sight.Value;
}
