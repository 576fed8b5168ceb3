namespace Client;

/// <summary>Keys of topics and phrases in the JSON files of the quick chat.</summary>
public static class QuickChaItemJSONFields
{
    public const string RootKey = "QuickChatGamePlay", JSONFileName = "jsons/" + RootKey;
    public const string Id = "id", Name = "nm", Image = "img", Color = "clr", MapType = "mtp", SubCategory = "subcat";

    public static class SubFields
    {
        public const string SubId = "sid", FillupTypes = "tp", SubMsg = "msg", DescriptionLocKey = "msg_loc";
    }
}
