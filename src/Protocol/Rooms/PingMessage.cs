using System.Numerics;

namespace Protocol.Rooms;

/// <summary>A ping that a player sends to the squad: a short message that can mark a place on the map.</summary>
public sealed class PingMessage
{
    public const string PLAYER_ID = "pid";
    public const string ELEMENT_ID = "eid";
    public const string MESSAGE = "msg";
    public const string PosX = "x";
    public const string PosY = "y";
    public const string IS_TIMER_NEEDED = "itn";

    /// <summary>Stands for "no position". If a ping without a position marks a place, the clients choose a place next to the sender.</summary>
    public static readonly Vector2 NoPosition = Vector2.Zero;

    public RoomId PlayerId { get; set; } = new("");

    /// <summary>Id of the chosen message, such as "PCHAT-001" for "Attack!".</summary>
    public string Id { get; set; } = "";
    public string Message { get; set; } = "";
    public Vector2 Pos { get; set; }

    /// <summary>True if the ping leaves a mark on the map or above the player. The mark disappears with a timer of the room.</summary>
    public bool MarksLocation { get; set; }

    public PingMessage WithSFS(KeyValues sfsObj)
    {
        PlayerId = new(sfsObj.GetText(PLAYER_ID) ?? "");
        Message = sfsObj.GetText(MESSAGE) ?? "";
        Id = sfsObj.GetText(ELEMENT_ID) ?? "";
        MarksLocation = sfsObj.GetBool(IS_TIMER_NEEDED);
        Pos = new Vector2(Thousandths.ToUnits(sfsObj.GetInt(PosX)), Thousandths.ToUnits(sfsObj.GetInt(PosY)));
        return this;
    }
}
