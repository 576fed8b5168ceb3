namespace Client;

/// <summary>Where the store's entries are written.</summary>
public static class StoreItemJSONFields
{
    public const string JSONFileName = "jsons/store", RootKey = "store";
}
