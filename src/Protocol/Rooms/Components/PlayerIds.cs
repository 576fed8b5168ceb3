namespace Protocol.Rooms;

/// <summary>Ids of a player, and of their squad, team and voice channels.</summary>
public sealed class PlayerIds : Payload
{
    public int SFSUserId;
    public string SEId = "";
    public string SquadId = "";
    public string TeamId = "";
    public string teamVoiceTag = "";
    public string squadVoiceTag = "";

    public PlayerIds()
    {
    }

    public PlayerIds(KeyValues sfsObj) => Read(sfsObj);

    /// <summary>Not in use: the player's short id is the id of their actor.</summary>
    public string ShortId = "";

    protected override void Walk(Fields fields)
    {
        fields.Int("sfuid", ref SFSUserId);
        fields.Text("seid", ref SEId);
        fields.Text("sqid", ref SquadId);
        fields.Text("tid", ref TeamId);
        fields.Text("tvtg", ref teamVoiceTag);
        fields.Text("svtg", ref squadVoiceTag);
    }
}
