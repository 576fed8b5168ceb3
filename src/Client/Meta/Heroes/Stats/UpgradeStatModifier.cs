namespace Client;

/// <summary>A stat change that an upgrade would make, for previews.</summary>
public readonly record struct UpgradeStatModifier(ModElement modElement, Mod Mod, object? Source = null) : IStatModifier
{
    public float Value => Mod.Value;
    public int Order => (int)modElement.ModType;
    public ModType ModType => modElement.ModType;
    public string Property => modElement.Property;
}
