using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Protocol.Tests.Link;

public class LinkTests
{
    [Fact]
    public async Task A_connection_carries_commands_requests_responses_and_the_reason_for_closing()
    {
        await using Pair pair = await Pair.OpenAsync();
        var received = new TaskCompletionSource<Frame>();
        pair.Server.Received = frame =>
        {
            if (frame.Kind == FrameKind.Command) received.TrySetResult(frame);
            else if (frame.Name == "good") pair.Server.Send(new Frame(FrameKind.Answer, frame.Number, "", frame.Data));
            else pair.Server.Send(new Frame(FrameKind.Failure, frame.Number, "No such thing", null));
        };
        pair.Start();

        pair.Client.Send("I-CHT", new KeyValues().PutUtf("msg", "hi"), room: 4);
        Frame command = await received.Task.WaitAsync(Pair.Timeout);
        // The number of a command is that of its room.
        Assert.Equal(("I-CHT", 4L, "hi"), (command.Name, command.Number, command.Data!.GetText("msg")));

        KeyValues? answer = await pair.Client.AskAsync("good", new KeyValues().PutInt("n", 9), Pair.Timeout);
        Assert.Equal(9, answer!.GetInt("n"));
        await Assert.ThrowsAsync<InvalidOperationException>(() => pair.Client.AskAsync("bad", new KeyValues(), Pair.Timeout));

        pair.Server.Received = null;
        Task<KeyValues?> unanswered = pair.Client.AskAsync("silence", new KeyValues(), Pair.Timeout);
        pair.Server.Close("Enough for today");
        Assert.Equal("Enough for today", await pair.ClientClosed.Task.WaitAsync(Pair.Timeout));
        Assert.NotNull(await Record.ExceptionAsync(() => unanswered));
    }

    /// <summary>
    /// Bad messages, with the reason that the client receives. A message consists of its kind, its number, its name and usually an object. The object consists
    /// of the number of its entries and, for each, the key, the type and the value. Names and keys begin with their length.
    /// </summary>
    public static TheoryData<byte[], string> BadFrames
    {
        get
        {
            // A command with the number 0 and an empty name. An object may follow.
            byte[] command = [(byte)FrameKind.Command, 0, 0];
            byte[] twoMillion = [0xFF, 0xFF, 0x7F];
            // An object with one entry, whose key is empty and whose value is the object that follows.
            byte[] outerObject = [1, 0, (byte)WireType.Object];
            byte[] entryA = [1, (byte)'a', (byte)WireType.Null];
            return new()
            {
                { WithSize(-1), "Message of -1 bytes" },
                { WithSize(LinkLimits.FromClient + 1), "Message of 32769 bytes" },
                { WithTrueSize(99), "Unknown kind of message 99" },
                // The object states two million entries, but has none.
                { WithTrueSize([.. command, .. twoMillion]), "Message ends early" },
                { WithTrueSize([.. command, .. Repeated(20, outerObject)]), "Object nested too deeply" },
                { WithTrueSize([.. command, 2, .. entryA, .. entryA]), "A key comes twice" },
                // Keys are compared in another way if there are many.
                { WithTrueSize([.. command, 30, .. Repeated(30, entryA)]), "A key comes twice" },
            };
        }
    }

    [Theory]
    [MemberData(nameof(BadFrames))]
    public async Task A_bad_frame_ends_the_connection_and_says_why(byte[] bytes, string reason)
    {
        await using Pair pair = await Pair.OpenAsync();
        pair.Start();
        await pair.ClientStream.WriteAsync(bytes);
        Assert.Equal("Bad message: " + reason, await pair.ClientClosed.Task.WaitAsync(Pair.Timeout));
    }

    [Fact]
    public async Task A_fault_in_a_handler_ends_the_connection_even_on_a_full_disk()
    {
        await using Pair pair = await Pair.OpenAsync();
        pair.Server.Received = _ => throw new InvalidOperationException("a fault");
        pair.Start();
        TextWriter usual = Console.Error;
        using var full = new FullDisk();
        Console.SetError(full);
        try
        {
            pair.Client.Send("I-CHT", new KeyValues());
            await pair.ClientClosed.Task.WaitAsync(Pair.Timeout);
        }
        finally { Console.SetError(usual); }
    }

    [Fact]
    public void A_repeated_error_does_not_fill_the_disk()
    {
        TextWriter usual = Console.Error;
        using var output = new StringWriter();
        Console.SetError(output);
        try
        {
            for (int i = 0; i < 1000; i++) ErrorOutput.WriteLine("Provoked: " + i);
            // The limit for lines that begin with this word is reached, so the line isn't even composed.
            ErrorOutput.WriteLine("Provoked:", () => throw new InvalidOperationException("described for nobody"));
            ErrorOutput.WriteLine("Another fault");
        }
        finally { Console.SetError(usual); }
        Assert.Contains("Another fault", output.ToString());
        int writtenLines = output.ToString().Split("Provoked").Length - 1;
        Assert.InRange(writtenLines, 1, 19);
    }

    sealed class FullDisk : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("No space left on device");
    }

    /// <summary>Measures speed, so the machine must do nothing else.</summary>
    [LongFact]
    public async Task A_connection_carries_fifty_thousand_small_messages_a_second()
    {
        const int kMessages = 500_000;
        await using Pair pair = await Pair.OpenAsync();
        int received = 0;
        var all = new TaskCompletionSource();
        pair.Server.Received = _ =>
        {
            received++;
            if (received == kMessages) all.SetResult();
        };
        pair.Start();
        KeyValues small = new KeyValues().PutUtf("t", "I-BH").PutObject("d", new KeyValues().PutUtf("vi", "ABCDEF"));
        var watch = Stopwatch.StartNew();
        for (int i = 0; i < kMessages; i++)
        {
            pair.Client.Send("I-QA", small, room: 1);
            // Waits now and then for the server to catch up, since the link ends if too many bytes wait to be sent.
            if (i % 20_000 == 0) await pair.Client.WaitForRoundTrip();
        }
        await all.Task.WaitAsync(Pair.Timeout);
        double perSecond = kMessages / watch.Elapsed.TotalSeconds;
        Assert.True(perSecond > 50_000, $"{perSecond:0} messages a second");
    }

    static IEnumerable<byte> Repeated(int times, byte[] bytes) => Enumerable.Repeat(bytes, times).SelectMany(each => each);

    static byte[] WithTrueSize(params byte[] content) => WithSize(content.Length, content);

    /// <summary>Returns a message that states this size, even if its content is longer or shorter.</summary>
    static byte[] WithSize(int size, params byte[] content)
    {
        var bytes = new byte[Frame.SizeBytes + content.Length];
        BinaryPrimitives.WriteInt32LittleEndian(bytes, size);
        content.CopyTo(bytes, Frame.SizeBytes);
        return bytes;
    }

    /// <summary>Both ends of a connection within this machine.</summary>
    sealed class Pair : IAsyncDisposable
    {
        public static readonly TimeSpan Timeout = TimeSpan.FromMinutes(1);

        public required Protocol.Link Client { get; init; }
        public required Protocol.Link Server { get; init; }
        public required Stream ClientStream { get; init; }
        public TaskCompletionSource<string> ClientClosed { get; } = new();

        public static async Task<Pair> OpenAsync()
        {
            using var listener = new TcpListener(IPAddress.Loopback, 0);
            listener.Start();
            var client = new TcpClient();
            Task<TcpClient> accepting = listener.AcceptTcpClientAsync();
            await client.ConnectAsync((IPEndPoint)listener.LocalEndpoint);
            NetworkStream stream = client.GetStream();
            return new Pair
            {
                Client = new Protocol.Link(stream, LinkLimits.FromServer),
                ClientStream = stream,
                Server = new Protocol.Link((await accepting).GetStream(), LinkLimits.FromClient),
            };
        }

        public void Start()
        {
            Client.Closed = reason => ClientClosed.TrySetResult(reason);
            Client.Start();
            Server.Start();
        }

        public ValueTask DisposeAsync()
        {
            Client.Cut("Over");
            Server.Cut("Over");
            return ValueTask.CompletedTask;
        }
    }
}
