namespace Server;

/// <summary>An item that affects a hero or another item, such as an upgrade of a weapon.</summary>
/// <param name="ItemId">For an upgrade, the value that it changes, such as "IGW-DMG".</param>
/// <param name="AppliedTo">For example a hero ("IGS-1") or a weapon ("WPN-1-1").</param>
/// <param name="Quantity">Strength of the effect, in hundredths for upgrades.</param>
public sealed record RoomPlayerMod(string ItemId, string AppliedTo, int Quantity);
