using System.Text.Json;

namespace Client;

/// <summary>Holds the file of crates for all who deal in them.</summary>
public sealed class CrateDataService
{
    CrateConfigData? crateConfigData;

    public string SpeedupItemId => crateConfigData?.SpeedUpItemId ?? "";
    public string SpeedupTaskId => crateConfigData?.SpeedUpTaskId ?? "";
    public string AdCrateTaskId => crateConfigData?.AdCrateTaskId ?? "";

    public void LoadCrateConfig() => (crateConfigData = new CrateConfigData()).Load();

    public void RefreshConfigs()
    {
        if (crateConfigData is null) LoadCrateConfig();
        else crateConfigData.Load();
    }

    /// <summary>What crates hold beside gold and cards, by the list that the server deals from.</summary>
    public static IReadOnlyList<string> GetExtraItems()
    {
        using var rules = JsonDocument.Parse(Content.Text("rules/crates")!);
        return [.. rules.RootElement.GetProperty("extraItems").EnumerateArray().Select(item => item.GetString()!)];
    }

    public CrateData[] GetCratesToDisplay() => crateConfigData?.GetAllCratesToDisplay() ?? [];
    public CrateData? GetCrate(string? id) => crateConfigData?.GetCrate(id);
}
