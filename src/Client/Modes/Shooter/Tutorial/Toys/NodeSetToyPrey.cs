using Client;

namespace Quorrels.ZombieMode;

/// <summary>Finds my hero, if he is near and on his feet. A bush hides him, but not while he shoots.</summary>
public sealed class NodeSetToyPrey : TreeTask
{
    public SharedVariable<float> sight = new();
    public SharedVariable<Node?> prey = new();

    public override TreeStatus OnUpdate()
    {
        prey.Value = PWTutorialGameManager.Instance?.mainPlayer is { InputController: { PlayerHealth.Current: > 0 } controls, Node: var hero }
            && (!GameManager.GetInstance().IsHidden || controls.IsWeaponUse())
            && Vector2.Distance(hero.WorldPosition, Node.WorldPosition) < sight.Value ? hero : null;
        return prey.Value is null ? TreeStatus.Failure : TreeStatus.Success;
    }
}
