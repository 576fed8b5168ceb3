using Client;

namespace Quorrels.AI;

/// <summary>Lists his squad, himself included.</summary>
public sealed class NodeSetAllyPwInputRefrences : NodeSetAllPwInputRefrences
{
    public SharedPwInputController sharedPwInputController = new();

    protected override bool Counts(PWInputController other) => sharedPwInputController.Value!.IsAllyOf(other);
}
