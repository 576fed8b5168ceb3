namespace Client;

/// <summary>A change of a stat.</summary>
public interface IStatModifier
{
    float Value { get; }
    int Order { get; }
    ModElement modElement { get; }
    ModType ModType { get; }
}
