/*
 * Stores coordinates as whole thousandths, so that positions can be compared exactly and sent as
 * integers. The constructor converts from units through Thousandths, GetPosX and GetPosY convert
 * back, and ToSFS and WithSFS carry the stored integers unchanged. Equality covers all six
 * properties, so a mere change of animation makes two positions differ.
 */
namespace Protocol.Rooms.Classic;

/// <summary>Position of a figure in a classic room, in thousandths of a unit, with its hiding place, direction and animation.</summary>
public sealed class Position : IEquatable<Position>
{
    public const string POSX = "x";
    public const string POSY = "y";
    public const string VENT_ID = "v";
    public const string HIDDEN_ID = "h";
    public const string DIRECTION_STATE = "d";
    public const string ANIMATION_STATE = "a";

    /// <summary>A position outside all maps. It is sent for players whose position the receiver must not know.</summary>
    public static readonly Position Nowhere = new(-1000, -1000, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Idle);

    public int X { get; set; }
    public int Y { get; set; }
    public string VentId { get; set; } = "";
    public string HiddenAtId { get; set; } = "";
    public byte DirectionState { get; set; }
    public byte AnimationState { get; set; }

    public Position()
    {
    }

    public Position(float x, float y, string? ventId, string? hiddenAtId, Direction direction, int animationState)
    {
        X = Thousandths.From(x);
        Y = Thousandths.From(y);
        VentId = ventId ?? "";
        HiddenAtId = hiddenAtId ?? "";
        DirectionState = (byte)direction;
        // The cast keeps only the low eight bits. The numbers of PlayerState end at 45 and fit.
        AnimationState = (byte)animationState;
    }

    /// <summary>
    /// Dividing by 1000f gives a fraction where integer division would cut it off: 2500 becomes
    /// 2.5.
    /// </summary>
    public float GetPosX() => X / 1000f;
    public float GetPosY() => Y / 1000f;
    public Direction GetDirection() => (Direction)DirectionState;
    public int GetPlayerState() => AnimationState;
    public int GetDPGPlayerState() => AnimationState;

    public KeyValues ToSFS()
    {
        KeyValues sfsObj = new KeyValues(capacity: 6).PutInt(POSX, X).PutInt(POSY, Y);
        // Empty ids are left out to shorten the message. WithSFS reads a missing id as "", so the
        // round trip yields an equal position.
        if (VentId.Length > 0) sfsObj.PutUtf(VENT_ID, VentId);
        if (HiddenAtId.Length > 0) sfsObj.PutUtf(HIDDEN_ID, HiddenAtId);
        return sfsObj.PutByte(ANIMATION_STATE, AnimationState).PutByte(DIRECTION_STATE, DirectionState);
    }

    /// <summary>
    /// Overwrites this instance, so never call it on the shared Nowhere.
    /// </summary>
    public Position WithSFS(KeyValues sfsObj)
    {
        X = sfsObj.GetInt(POSX);
        Y = sfsObj.GetInt(POSY);
        VentId = sfsObj.GetText(VENT_ID) ?? "";
        HiddenAtId = sfsObj.GetText(HIDDEN_ID) ?? "";
        DirectionState = sfsObj.GetByte(DIRECTION_STATE);
        AnimationState = sfsObj.GetByte(ANIMATION_STATE);
        return this;
    }

    public bool Equals(Position? other) =>
        other is not null && X == other.X && Y == other.Y && VentId == other.VentId && HiddenAtId == other.HiddenAtId
        && DirectionState == other.DirectionState && AnimationState == other.AnimationState;

    public override bool Equals(object? obj) => Equals(obj as Position);
    /// <summary>
    /// Built from properties that can be set, so a position must not change while it is a key in a
    /// dictionary or set.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(X, Y, VentId, HiddenAtId, DirectionState, AnimationState);
}
