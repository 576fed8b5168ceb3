namespace VelMora.Core;

/// <summary>What a player does with a message.</summary>
public enum MessageActionType
{
    None = 0,
    Read = 1,
    Delete = 2,
}
