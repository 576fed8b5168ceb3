namespace Protocol.Rooms;

/// <summary>An emote, or what a player does at a hiding place: enter, leave or search it.</summary>
public sealed class AnimationData
{
    public const string TYPE = "typ";
    public const string REACT_TYPE = "react";
    public const string PUMBLE_TYPE = "pumble";
    public const string PLAYER_ID = "pid";
    public const string VENT_ID = "vid";
    public const string VENT_ARROW_ID = "vaid";

    public AnimationType Type { get; set; }
    public int ReactionEmojiId { get; set; }
    public EmotePumbleType PumbleType { get; set; }
    public RoomId PlayerId { get; set; } = new("");

    /// <summary>Id of the hiding place, despite the name; 0 for an emote.</summary>
    public int VentId { get; set; }

    /// <summary>Not used; -1 for hiding places, 0 for emotes.</summary>
    public int VentArrowId { get; set; }

    public AnimationData WithSFS(KeyValues sfsObj)
    {
        Type = (AnimationType)sfsObj.GetByte(TYPE);
        ReactionEmojiId = sfsObj.GetInt(REACT_TYPE);
        PumbleType = (EmotePumbleType)sfsObj.GetInt(PUMBLE_TYPE);
        PlayerId = new(sfsObj.GetText(PLAYER_ID) ?? "");
        VentId = sfsObj.GetInt(VENT_ID);
        VentArrowId = sfsObj.GetInt(VENT_ARROW_ID);
        return this;
    }

    public KeyValues ToSFS() => new KeyValues(capacity: 6)
        .PutByte(TYPE, (byte)Type)
        .PutInt(REACT_TYPE, ReactionEmojiId)
        .PutInt(PUMBLE_TYPE, (int)PumbleType)
        .PutUtf(PLAYER_ID, PlayerId)
        .PutInt(VENT_ID, VentId)
        .PutInt(VENT_ARROW_ID, VentArrowId);
}
