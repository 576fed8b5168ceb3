using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Base class for the data of a row about another player.</summary>
public class BaseFriendData : RowData
{
    public Avatar? Avatar;

    /// <summary>Avatar with the items that a player has equipped; null if unknown.</summary>
    public static Avatar? AvatarOf(VLPlayerGame? game) => game?.EquippedDict is { } equipped ? Avatar.FromDictionary(equipped) : null;
}
