using Api;

namespace Client;

/// <summary>Another player, with the facts that are known about them.</summary>
public struct VLPlayerDescriptions(PlayerReference? reference, IEnumerable<PlayerDescription> facts)
{
    public VLPlayerDescriptions(PlayerDescriptions descriptions)
        : this(descriptions.Player, descriptions.List)
    {
    }

    public VLPlayerReference Player { get; set; } = new(reference);
    public List<VLPlayerDescription> DescriptionList { get; set; } = [.. facts.Select(fact => new VLPlayerDescription(fact))];
}
