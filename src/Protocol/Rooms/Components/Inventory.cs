namespace Protocol.Rooms;

/// <summary>Items that a player carries, by slot. Our server doesn't send them.</summary>
public sealed class Inventory : CompData
{
    public Dictionary<string, Slot> slotData = [];

    public Inventory()
    {
    }

    public Inventory(KeyValues sfsObj)
    {
        foreach (string key in sfsObj.Keys)
            if (sfsObj.GetObject(key) is { } slot) slotData[key] = new Slot(slot);
    }

    public KeyValues ToSFS()
    {
        var sfsObj = new KeyValues(slotData.Count);
        foreach (var (name, slot) in slotData) sfsObj.PutObject(name, slot.ToSFS());
        return sfsObj;
    }

    /// <summary>The item in a slot, and how many of it there are.</summary>
    public sealed class Slot : Payload
    {
        public string type = "";
        public int currentCount;
        public int maxCount;

        public Slot()
        {
        }

        public Slot(KeyValues sfsObj) => Read(sfsObj);

        protected override void Walk(Fields fields)
        {
            fields.Text("ty", ref type);
            fields.Int("cc", ref currentCount);
            fields.Int("mc", ref maxCount);
        }
    }
}
