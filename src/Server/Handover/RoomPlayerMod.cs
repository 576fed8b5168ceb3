namespace Server;

/// <summary>An upgrade that changes one number of a hero or weapon.</summary>
/// <param name="ItemId">Such as "IGW-DMG".</param>
/// <param name="AppliedTo">A hero ("IGS-1") or a weapon ("WPN-1-1").</param>
/// <param name="Quantity">In hundredths.</param>
public sealed record RoomPlayerMod(string ItemId, string AppliedTo, int Quantity);
