namespace Client;

/// <summary>A change of a stat.</summary>
public interface IStatModifier
{
    float Value { get; }

    /// <summary>Unused: a stat applies its modifiers in the order in which they were added.</summary>
    int Order { get; }
    ModElement modElement { get; }
    ModType ModType { get; }
}
