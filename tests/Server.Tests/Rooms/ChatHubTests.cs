using Protocol;
using Protocol.Rooms;

namespace Server.Tests.Rooms;

public class ChatHubTests
{
    [Fact]
    public async Task Friends_see_who_is_there_and_write_to_each_other()
    {
        await using var rooms = new TestRooms(speed: 1);
        ChatUser ann = await ChatUser.SignInAsync(rooms, "Ann", status: 2);
        ann.Client.SendToZone(ChatCommands.FOLLOW, new KeyValues().PutTexts("ids", [TestAccounts.IdOf("Bob")]));
        ChatUser bob = await ChatUser.SignInAsync(rooms, "Bob", status: 5, text: "{room}");
        await ann.Until("C-ST idbob 5 {room}");

        bob.Client.SendToZone(ChatCommands.PRIVATE, new KeyValues().PutUtf("id", TestAccounts.IdOf("Ann"))
            .PutObject("msg", new KeyValues().PutUtf("sid", "somebody else").PutLong("ts", 9)));
        await ann.Until("C-PM idbob {sid: \"idbob\", ts: 9}");

        // Back on another device: nobody hears of it until he is really gone.
        ChatUser again = await ChatUser.SignInAsync(rooms, "Bob", status: 6);
        await ann.Until("C-ST idbob 6 ");
        Assert.DoesNotContain(ann.Heard, h => h.StartsWith("C-ST idbob 0", StringComparison.Ordinal));
        again.Client.Cut();
        await ann.Until("C-ST idbob 0 ");
    }

    /// <summary>A signed-in chat connection that writes down what it hears.</summary>
    sealed class ChatUser
    {
        public RealtimeClient Client { get; } = new();
        public List<string> Heard { get; } = [];

        public static async Task<ChatUser> SignInAsync(TestRooms rooms, string name, int status, string text = "")
        {
            var user = new ChatUser();
            user.Client.Connection += (_, _) => user.Client.Login(name, "", ChatCommands.ZONE, new KeyValues()
                .PutUtf(Profile.OSTRA_ENGINE_TOKEN, name).PutInt("sts", status).PutUtf("txt", text));
            user.Client.LoggedIn += () => user.Heard.Add("in");
            user.Client.ExtensionResponse += (command, data) => user.Heard.Add(command == ChatCommands.STATUS
                ? $"{command} {data.GetText("id")} {data.GetInt("sts")} {data.GetText("txt")}"
                : $"{command} {data.GetText("id")} {data.GetObject("msg")}");
            user.Client.Connect(new RealtimeSettings("127.0.0.1", rooms.Server.Port, c => c.Thumbprint == rooms.Thumbprint));
            await user.Until("in");
            return user;
        }

        public async Task Until(string heard)
        {
            for (int i = 0; i < 2000 && !Heard.Contains(heard); i++)
            {
                Client.ProcessEvents();
                await Task.Delay(5);
            }
            Assert.Contains(heard, Heard);
        }
    }
}
