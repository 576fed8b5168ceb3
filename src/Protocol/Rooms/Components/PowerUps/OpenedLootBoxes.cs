namespace Protocol.Rooms;

/// <summary>Ids of the loot boxes that have been opened.</summary>
public sealed class OpenedLootBoxes : Payload
{
    public List<string> ids = [];

    public OpenedLootBoxes()
    {
    }

    public OpenedLootBoxes(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Texts("ids", ref ids);
}
