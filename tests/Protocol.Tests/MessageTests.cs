/*
 * Checks the wire format of the generated protobuf messages and service descriptors, plus the
 * conversion between plain values and Value. The byte table feeds a theory that serializes each
 * message and parses the bytes back, so both directions are covered. The path test reads
 * descriptors only and starts no server.
 */
using Api;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Protocol;

namespace Protocol.Tests;

public class MessageTests
{
    /// <summary>
    /// Field numbers, wire types and presence are all visible in the hex. For example, 5.5 becomes
    /// 4A 05 (field 9, five bytes) around 0D 0000B040 (field 1, little-endian float). A timezone of
    /// 0 still yields 3A00, so it stays distinct from an unset one.
    /// </summary>
    public static TheoryData<IMessage, string> Bytes => new()
    {
        { new Value { IntValue = 0 }, "1000" },
        { new ProfileRegistrationRequest { Timezone = 5.5f }, "4A050D0000B040" },
        { new PlayerProfile { Timezone = 0 }, "3A00" },
        { new ProfileRegistrationRequest { Version = "1", ForceSession = true }, "82010131900101" },
        { new GetPlayerCrateRequest { PlayerId = "p", GameId = "g" }, "1201701A0167" },
        { new FetchAvailableRequest { TournamentTypes = { TournamentType.League } }, "1A0102" },
        { new JoinReply { Status = new Status() }, "0A00" },
        { new CreateGroupRequest { GroupType = GroupType.GameInvite }, "1802" },
        { new CallStatusRequest { CallId = "abc" }, "0A03616263" },
        { new PlayerMission { Tier = 1, Tags = { "a" } }, "8001018A010161" },
        { new Status { Code = (ErrorCode)9999 }, "088F4E" },
    };

    [Theory]
    [MemberData(nameof(Bytes))]
    public void A_message_has_these_bytes(IMessage message, string hex)
    {
        Assert.Equal(hex, Convert.ToHexString(message.ToByteArray()));
        // The parser comes from the descriptor because the static type is only IMessage.
        Assert.Equal(message, message.Descriptor.Parser.ParseFrom(Convert.FromHexString(hex)));
    }

    [Fact]
    public void Every_service_method_has_its_own_path()
    {
        // This list is written by hand, so services of a file that isn't listed here are not
        // counted.
        FileDescriptor[] files =
        [
            ConfigReflection.Descriptor, MaintenanceReflection.Descriptor, AnnouncementReflection.Descriptor, AnayticsReflection.Descriptor,
            PlayerReflection.Descriptor, OfferReflection.Descriptor, SpinnerrewardReflection.Descriptor, MissionReflection.Descriptor,
            TimeboundtaskReflection.Descriptor, EscrowReflection.Descriptor, PurchaseReflection.Descriptor, CalendarRewardReflection.Descriptor,
            TournamentReflection.Descriptor, PreregistrationReflection.Descriptor, GameserviceReflection.Descriptor, MatchReflection.Descriptor,
            EventReflection.Descriptor, FriendReflection.Descriptor, RequestReflection.Descriptor, AudioReflection.Descriptor,
            MessageReflection.Descriptor, ChatReflection.Descriptor, GroupReflection.Descriptor,
        ];
        string[] paths =
        [
            .. from file in files
               from service in file.Services
               from method in service.Methods
               select $"/{service.FullName}/{method.Name}",
        ];
        // Must be changed whenever a service method is added or removed. Two equal paths would
        // also lower the distinct count.
        const int methodCount = 112;
        Assert.Equal(methodCount, paths.Distinct().Count());
        Assert.Contains("/api.Player/GenerateReferalCode", paths);
        Assert.Contains("/api.Mission/UpdateMission", paths);
        Assert.Contains("/api.Audio/GenerateAgoraToken", paths);
    }

    [Fact]
    public void Plain_values_keep_their_types_when_sent()
    {
        // Both fractions are exact in binary, so equality needs no tolerance.
        foreach (var plain in new object[] { 1, 2L, 0.5f, 0.25, "a", false })
        {
            byte[] sent = Values.ToValue(plain).ToByteArray();
            Value received = Value.Parser.ParseFrom(sent);
            Assert.Equal(plain, Values.ToPlain(received));
        }
        // Values of other types can't be sent.
        Assert.Equal(Value.ValueOneofCase.None, Values.ToValue(DateTime.MinValue).ValueCase);
        // A Value with no case set is read as null.
        Assert.Null(Values.ToPlain(new Value()));
    }
}
