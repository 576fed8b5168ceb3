namespace Protocol.Rooms;

/// <summary>Platform of a player, as the realtime server knows it.</summary>
public enum DeviceType : byte
{
    NONE,
    ANDROID,
    IOS,
}
