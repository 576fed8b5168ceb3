using Protocol;
using Protocol.Rooms;

namespace Server.Tests.Rooms;

/// <summary>A signed-in connection to the chat that records what it receives.</summary>
sealed class ChatUser(TestTime time)
{
    const double kTimeoutSeconds = 60;

    /// <summary>Entry in <see cref="Heard"/> for the successful sign-in.</summary>
    const string kSignedIn = "in";

    public RealtimeClient Client { get; } = new();
    public List<string> Heard { get; } = [];

    /// <param name="status">What the player is doing, such as 1 on the home screen, 2 in a lobby or 5 in a match.</param>
    public static Task<ChatUser> SignInAsync(TestRooms rooms, string name, int status, string text = "") =>
        SignInAsync(rooms.Time, rooms.Server.Port, rooms.Thumbprint, name, status, text);

    /// <inheritdoc cref="SignInAsync(TestRooms, string, int, string)"/>
    public static Task<ChatUser> SignInAsync(RunningServer server, string token, int status = 2, string text = "") =>
        SignInAsync(server.Time, server.Local.RoomPort, server.Local.Certificate.Thumbprint, token, status, text);

    public void Join(string channel) =>
        Client.SendToZone(ChatCommands.JOIN, new KeyValues().PutObjects("chs", new KeyValues().PutUtf("ch", channel)));

    /// <summary>Follows the status of these players.</summary>
    public void Follow(params IEnumerable<string> ids) => Client.SendToZone(ChatCommands.FOLLOW, new KeyValues().PutTexts("ids", ids));

    /// <summary>Sends a message to one player.</summary>
    public void SendTo(string playerId, KeyValues message) =>
        Client.SendToZone(ChatCommands.PRIVATE, new KeyValues().PutUtf("id", playerId).PutObject("msg", message));

    /// <summary>Writes a message in a channel, with a forged sender that the server has to replace.</summary>
    public void Say(string channel, string text, long key) => Client.SendToZone(ChatCommands.PUBLISH, new KeyValues().PutUtf("ch", channel)
        .PutObject("msg", new KeyValues().PutUtf("msg", text).PutUtf("sid", "somebody else").PutLong(ChatCommands.MESSAGE_KEY, key)));

    /// <summary>Signs in, and tries again if the connection is lost before the server has answered.</summary>
    static Task<ChatUser> SignInAsync(TestTime time, int port, string thumbprint, string token, int status, string text) => Persistence.UntilLinked(async () =>
    {
        var user = new ChatUser(time);
        string? lostBecause = null;
        user.Client.Connection += (connected, why) =>
        {
            if (!connected) lostBecause = why;
            else user.Client.Login(token, password: "", ChatCommands.ZONE, new KeyValues()
                .PutUtf(Profile.OSTRA_ENGINE_TOKEN, token).PutInt("sts", status).PutUtf("txt", text));
        };
        user.Client.ConnectionLost += why => lostBecause = why;
        user.Client.LoggedIn += () => user.Heard.Add(kSignedIn);
        user.Client.ExtensionResponse += (command, data) => user.Heard.AddRange(Describe(command, data));
        user.Client.Connect(new RealtimeSettings("127.0.0.1", port, c => c.Thumbprint == thumbprint));
        await user.Until(() => user.Heard.Contains(kSignedIn) || lostBecause is not null, kSignedIn);
        bool isIn = user.Heard.Contains(kSignedIn);
        return (user, LostBecause: isIn ? null : lostBecause);
    });

    /// <summary>Describes a received command in short texts that tests look for: one for each message of a channel, and one for any other command.</summary>
    static IEnumerable<string> Describe(string command, KeyValues data) => command switch
    {
        ChatCommands.STATUS => [$"{command} {data.GetText("id")} {data.GetInt("sts")} {data.GetText("txt")}"],
        ChatCommands.JOINED => ["joined " + data.GetText("ch")],
        ChatCommands.LINES => data.GetObjects("msgs")!.Select(
            (line, i) => $"{data.GetText("ch")} {data.GetLongs("nos")![i]} {line.GetText("msg")} {line.GetText("sid")}"),
        _ => [$"{command} {data.GetText("id")} {data.GetObject("msg")}"],
    };

    public Task Until(string heard) => Until(line => line == heard, heard);

    public Task Until(Predicate<string> isMeant, string what = "") => Until(() => Heard.Exists(isMeant), what);

    /// <summary>Receives messages until the condition is true. Fails the test if it doesn't become true in time.</summary>
    async Task Until(Func<bool> happens, string what)
    {
        bool hasHappened = await time.Until(ReceiveAndCheck, kTimeoutSeconds);
        Assert.True(hasHappened, $"{what} was not heard, but {string.Join("; ", Heard)}");

        bool ReceiveAndCheck()
        {
            Client.ProcessEvents();
            return happens();
        }
    }
}
