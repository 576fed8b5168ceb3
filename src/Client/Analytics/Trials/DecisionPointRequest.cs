namespace Client;

/// <summary>A request for the player's variant in an A/B test.</summary>
/// <param name="decisionPointKeys">Keys that the response should contain. A response without the first of them is ignored.</param>
/// <param name="variantKeyName">Key whose value becomes part of the variant's name.</param>
public sealed record DecisionPointRequest(string decisionPointName, List<string> decisionPointKeys, string variantKeyName);
