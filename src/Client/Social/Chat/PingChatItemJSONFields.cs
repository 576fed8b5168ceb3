namespace Client;

/// <summary>Keys of the pings in their JSON file, where they are listed under <see cref="QuickChatInGameItemJSONFields.RootKey"/>.</summary>
public static class PingChatItemJSONFields
{
    public const string RootKey = "PingChat", JSONFileName = "jsons/" + RootKey;
    public const string Id = "id", Description = "ds", MarksLocation = "mrkloc", ImageName = "img", Color = "clr";
}
