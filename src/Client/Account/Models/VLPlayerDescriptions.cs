using Api;

namespace Client;

/// <summary>What is known about another player.</summary>
public struct VLPlayerDescriptions(PlayerDescriptions descriptions)
{
    public VLPlayerReference Player { get; set; } = new(descriptions.Player);
    public List<VLPlayerDescription> DescriptionList { get; set; } = [.. descriptions.List.Select(fact => new VLPlayerDescription(fact))];
}
