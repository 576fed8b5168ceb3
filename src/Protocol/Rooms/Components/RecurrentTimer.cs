namespace Protocol.Rooms;

/// <summary>A countdown that is repeated several times, for example until a fire hurts a player again. Times are in milliseconds.</summary>
public sealed class RecurrentTimer : Payload
{
    public int Time;
    public int TimeLeft;
    public int TotalCount;
    /// <summary>Id of the area to which the countdown belongs, such as a fire.</summary>
    public string ExternalId = "";

    public RecurrentTimer()
    {
    }

    public RecurrentTimer(KeyValues sfsObj) => Read(sfsObj);

    public RecurrentTimer(int time, int timeLeft, int totalCount, string externalId)
    {
        Time = time;
        TimeLeft = timeLeft;
        TotalCount = totalCount;
        ExternalId = externalId;
    }

    /// <summary>The keys of this record.</summary>
    public static class Info
    {
        public const string Time_Key = "p";
        public const string TimeLeft_Key = "lp";
        public const string TotalCount_Key = "tc";
        public const string ExternalId_Key = "eid";
    }

    protected override void Walk(Fields fields)
    {
        fields.Int(Info.Time_Key, ref Time);
        fields.Int(Info.TimeLeft_Key, ref TimeLeft);
        fields.Int(Info.TotalCount_Key, ref TotalCount);
        fields.Text(Info.ExternalId_Key, ref ExternalId);
    }
}
