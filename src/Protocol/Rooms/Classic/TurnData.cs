/*
 * Holds one throw, with more fields read than written. WithSFS takes six keys and leaves a
 * property alone if its key is absent, while ToSFS writes just force, angle and distance. A throw
 * that is written and read back into a new instance therefore loses its player, state and server
 * flag.
 */
namespace Protocol.Rooms;

/// <summary>One marble throw.</summary>
public sealed class TurnData
{
    public const string PLAYER_ID = "pid";
    public const string FORCE = "fr";
    public const string ANGLE = "ag";
    public const string THROWN_DISTANCE = "td";
    /// <summary>
    /// Timer uses the same key for its full length, so the key has a meaning only within its own
    /// object.
    /// </summary>
    public const string TURN_STATE = "ts";
    public const string BY_SERVER = "bs";

    public string ByPlayerId { get; set; } = "";
    public double Force { get; set; }
    public double Angle { get; set; }
    public double ThrownDistance { get; set; }
    public TurnState TurnState { get; set; }
    public bool ByServer { get; set; }

    public TurnData WithSFS(KeyValues sfsObj)
    {
        if (sfsObj.Has(PLAYER_ID)) ByPlayerId = sfsObj.GetText(PLAYER_ID) ?? "";
        if (sfsObj.Has(FORCE)) Force = sfsObj.GetDouble(FORCE);
        if (sfsObj.Has(ANGLE)) Angle = sfsObj.GetDouble(ANGLE);
        if (sfsObj.Has(THROWN_DISTANCE)) ThrownDistance = sfsObj.GetDouble(THROWN_DISTANCE);
        if (sfsObj.Has(TURN_STATE)) TurnState = (TurnState)sfsObj.GetByte(TURN_STATE);
        if (sfsObj.Has(BY_SERVER)) ByServer = sfsObj.GetBool(BY_SERVER);
        return this;
    }

    /// <summary>Writes only what a client sends with a throw.</summary>
    public KeyValues ToSFS() => new KeyValues(capacity: 3).PutDouble(FORCE, Force).PutDouble(ANGLE, Angle).PutDouble(THROWN_DISTANCE, ThrownDistance);
}
