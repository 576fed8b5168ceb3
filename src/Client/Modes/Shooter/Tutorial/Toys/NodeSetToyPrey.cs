using Client;

namespace Quorrels.ZombieMode;

/// <summary>Finds my hero, if he is near, on his feet and not in a bush.</summary>
public sealed class NodeSetToyPrey : TreeTask
{
    public SharedVariable<float> sight = new();
    public SharedVariable<Node?> prey = new();

    public override TreeStatus OnUpdate()
    {
        prey.Value = PWTutorialGameManager.Instance?.mainPlayer is { InputController.PlayerHealth.Current: > 0, Node: var hero }
            && !GameManager.GetInstance().IsHidden && Vector2.Distance(hero.WorldPosition, Node.WorldPosition) < sight.Value ? hero : null;
        return prey.Value is null ? TreeStatus.Failure : TreeStatus.Success;
    }
}
