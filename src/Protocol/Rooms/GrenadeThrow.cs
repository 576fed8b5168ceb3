using System.Numerics;

namespace Protocol.Rooms;

/// <summary>A thrown grenade. <see cref="Pos"/> isn't a position, but the joystick input that sets direction and distance.</summary>
public sealed class GrenadeThrow
{
    public const string PosX = "x";
    public const string PosY = "y";
    public const string PLAYER_ID = "pid";

    public Vector2 Pos { get; set; }
    public string PlayerId { get; set; } = "";

    public GrenadeThrow WithSFS(KeyValues sfsObj)
    {
        PlayerId = sfsObj.GetText(PLAYER_ID) ?? "";
        Pos = new Vector2(sfsObj.GetInt(PosX) / 1000f, sfsObj.GetInt(PosY) / 1000f);
        return this;
    }
}
