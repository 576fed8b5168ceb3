namespace Client;

/// <summary>How the calls to a squad are written in their file. They stand under the name that the other calls have.</summary>
public static class PingChatItemJSONFields
{
    public const string RootKey = "PingChat", JSONFileName = "jsons/" + RootKey;
    public const string Id = "id", Description = "ds", MarksLocation = "mrkloc", ImageName = "img", Color = "clr";
}
