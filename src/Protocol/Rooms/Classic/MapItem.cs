namespace Protocol.Rooms;

/// <summary>An item that players collect on the island.</summary>
public sealed class MapItem
{
    public const string LOCATION_ID = "lid";
    public const string ITEM_TYPE = "itp";
    public const string COLLECTED = "clt";

    public int LocationId { get; set; }
    public MapItemType ItemType { get; set; }
    public bool Collected { get; set; }

    public MapItem WithSFS(KeyValues sfsObj)
    {
        if (sfsObj.Has(LOCATION_ID)) LocationId = sfsObj.GetInt(LOCATION_ID);
        if (sfsObj.Has(ITEM_TYPE)) ItemType = (MapItemType)sfsObj.GetByte(ITEM_TYPE);
        if (sfsObj.Has(COLLECTED)) Collected = sfsObj.GetBool(COLLECTED);
        return this;
    }

    /// <summary>The item as it is sent in the request to collect it.</summary>
    public KeyValues ToSFS() => new KeyValues(capacity: 2).PutInt(LOCATION_ID, LocationId).PutByte(ITEM_TYPE, (byte)ItemType);
}
