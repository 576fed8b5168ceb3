using Protocol;
using Protocol.Rooms;

namespace Client;

/// <summary>Asks to be let into the room with a code.</summary>
/// <param name="joinData">The id of the player whom this one follows, when there is one.</param>
public sealed record JoinRequest(string code, JoinType joinType, JoinAs joinAs = JoinAs.NONE, string? joinData = null)
{
    public const string CODE = "code";
    public const string TYPE = "type";
    public const string AS = "as";
    public const string DATA = "data";

    public KeyValues ToSFS() => SFSBuilder.Builder(new KeyValues(4).PutUtf(CODE, code).PutByte(TYPE, (byte)joinType))
        .WithEnum(AS, joinAs)
        .WithUtfstring(DATA, joinData)
        .Build();
}
