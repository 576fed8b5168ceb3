namespace Client;

/// <summary>Stronger and weaker heroes that developers can try.</summary>
public sealed class PWUpgradeConfig
{
    public List<UpgradeData> PlayerUpgrades { get; set; } = [];
}
