namespace Client;

/// <summary>Something that changes a number.</summary>
public interface IStatModifier
{
    float Value { get; }
    int Order { get; }
    ModElement modElement { get; }
    ModType ModType { get; }
}
