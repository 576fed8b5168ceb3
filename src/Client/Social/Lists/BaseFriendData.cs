using Protocol.Rooms.Classic;

namespace Client;

/// <summary>A row about another player, with his looks.</summary>
public class BaseFriendData : RowData
{
    public Avatar? Avatar;

    /// <summary>What somebody wears, if his record tells.</summary>
    public static Avatar? AvatarOf(VLPlayerGame? game) => game?.EquippedDict is { } worn ? Avatar.FromDictionary(worn) : null;
}
