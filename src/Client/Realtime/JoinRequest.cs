using Protocol;
using Protocol.Rooms;

namespace Client;

/// <summary>A request to join the room with the given code.</summary>
/// <param name="joinData">Id of the friend or inviter whom the player follows; null or empty if there is none.</param>
public sealed record JoinRequest(string code, JoinType joinType, JoinAs joinAs = JoinAs.NONE, string? joinData = null)
{
    public const string CODE = "code";
    public const string TYPE = "type";
    public const string AS = "as";
    public const string DATA = "data";

    public KeyValues ToSFS() => SFSBuilder.Builder(new KeyValues(capacity: 4).PutUtf(CODE, code).PutByte(TYPE, (byte)joinType))
        .WithEnum(AS, joinAs)
        .WithUtfstring(DATA, joinData)
        .Build();
}
