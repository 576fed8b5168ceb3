using Client;

namespace Quorrels.ZombieMode;

/// <summary>Finds my hero, if he is near and on his feet. A bush hides him from afar, but not while he shoots.</summary>
public sealed class NodeSetToyPrey : TreeTask
{
    /// <summary>So near it smells him in a bush: who could shoot and vanish before their teeth would never fall.</summary>
    const float kSmells = 4;

    public SharedVariable<float> sight = new();
    public SharedVariable<Node?> prey = new();

    public override TreeStatus OnUpdate()
    {
        prey.Value = PWTutorialGameManager.Instance?.mainPlayer is { InputController: { PlayerHealth.Current: > 0 } controls, Node: var hero }
            && Vector2.Distance(hero.WorldPosition, Node.WorldPosition) < SightOf(controls) ? hero : null;
        return prey.Value is null ? TreeStatus.Failure : TreeStatus.Success;
    }

    float SightOf(PWInputController controls) =>
        GameManager.GetInstance().IsHidden && !controls.IsWeaponUse() ? Math.Min(kSmells, sight.Value) : sight.Value;
}
