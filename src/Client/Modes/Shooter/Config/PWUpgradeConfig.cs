namespace Client;

/// <summary>Changes to heroes that developers can try out.</summary>
public sealed class PWUpgradeConfig
{
    public List<UpgradeData> PlayerUpgrades { get; set; } = [];
}
