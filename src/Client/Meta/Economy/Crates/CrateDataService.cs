/*
 * Holds one configuration, which stays null until LoadCrateConfig or RefreshConfigs runs; before
 * that, ids are empty strings, the list is empty and GetCrate returns null.
 */
namespace Client;

/// <summary>Loads the configuration of crates and shares it between the crate services.</summary>
public sealed class CrateDataService
{
    CrateConfigData? crateConfigData;

    public string SpeedupItemId => crateConfigData?.SpeedUpItemId ?? "";
    public string SpeedupTaskId => crateConfigData?.SpeedUpTaskId ?? "";
    public string AdCrateTaskId => crateConfigData?.AdCrateTaskId ?? "";

    public void LoadCrateConfig()
    {
        crateConfigData = new CrateConfigData();
        crateConfigData.Load();
    }

    public void RefreshConfigs()
    {
        // Later refreshes reload the same object, whereas LoadCrateConfig puts a new one in its
        // place.
        if (crateConfigData is null) LoadCrateConfig();
        else crateConfigData.Load();
    }

    public CrateData[] GetCratesToDisplay() => crateConfigData?.GetAllCratesToDisplay() ?? [];
    public CrateData? GetCrate(string? id) => crateConfigData?.GetCrate(id);
}
