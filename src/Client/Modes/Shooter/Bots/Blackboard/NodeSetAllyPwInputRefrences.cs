using Client;

namespace Quorrels.AI;

/// <summary>Lists the characters of the bot's squad, including its own.</summary>
public sealed class NodeSetAllyPwInputRefrences : NodeSetAllPwInputRefrences
{
    public SharedPwInputController sharedPwInputController = new();

    protected override bool Counts(PWInputController other) => sharedPwInputController.Value!.IsAllyOf(other);
}
