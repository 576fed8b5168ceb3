namespace Arena;

/// <summary>Who can use a <see cref="ButtonZone"/>. <c>Either</c> is a character or a button user.</summary>
public enum ZoneUser { Anyone, Character, ButtonUser, Either }
