namespace Server;

/// <summary>An upgrade that changes one value of a hero or weapon.</summary>
/// <param name="ItemId">Such as "IGW-DMG".</param>
/// <param name="AppliedTo">A hero ("IGS-1") or a weapon ("WPN-1-1").</param>
/// <param name="Quantity">Strength of the effect, in hundredths.</param>
public sealed record RoomPlayerMod(string ItemId, string AppliedTo, int Quantity);
