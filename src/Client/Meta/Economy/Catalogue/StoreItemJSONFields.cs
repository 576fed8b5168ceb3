namespace Client;

/// <summary>File and root key of the store's items.</summary>
public static class StoreItemJSONFields
{
    public const string JSONFileName = "jsons/store", RootKey = "store";
}
