namespace Client;

/// <summary>A question to the trials' makers: which variant does this player get?</summary>
/// <param name="decisionPointKeys">The answers of interest; without the first one an answer is worth nothing.</param>
/// <param name="variantKeyName">Its answer names the variant.</param>
public sealed record DecisionPointRequest(string decisionPointName, List<string> decisionPointKeys, string variantKeyName);
