namespace Arena;

/// <summary>Who can use a <see cref="ButtonZone"/>. <c>ButtonUser</c> stands for characters with that ability.</summary>
public enum ZoneUser { Anyone, Character, ButtonUser, Either }
