using System.Buffers.Binary;
using System.Diagnostics;
using System.Net.Security;
using System.Net.Sockets;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Grpc.Core;
using Grpc.Net.Client;
using Protocol;
using Protocol.Rooms;

namespace Server.Tests;

/// <summary>A modified client that floods the server with messages or calls.</summary>
sealed class Mob(ServerProcess server, TestPlayer player, string device, GameMode mode) : IDisposable
{
    const int kBatchBytes = 16 * 1024, kCallsAtOnce = 50;
    static readonly TimeSpan sTimeout = TimeSpan.FromMinutes(1);
    static readonly Marshaller<byte[]> sBytes = Marshallers.Create(bytes => bytes, bytes => bytes);

    readonly GrpcChannel mCalls = server.Connect();
    SslStream? mConnection;
    int mRoom;

    /// <summary>Number of messages and calls sent so far.</summary>
    public int Sent { get; private set; }

    /// <summary>Code of the room that this client has opened; null while it isn't connected to the zone for rooms.</summary>
    public string? Code { get; private set; }

    /// <summary>Connects to a zone. In the zone for rooms, the client also opens a room and starts the match.</summary>
    public async Task EnterAsync(string zone)
    {
        Leave();
        using var timeout = new CancellationTokenSource(sTimeout);
        var socket = new TcpClient { NoDelay = true };
        await socket.ConnectAsync("127.0.0.1", server.RoomPort, timeout.Token);
        var connection = new SslStream(socket.GetStream(), leaveInnerStreamOpen: false, (_, shown, _, _) => shown?.GetCertHashString() == server.Thumbprint);
        await connection.AuthenticateAsClientAsync("127.0.0.1");
        string session = await SignInAsync();
        string token = zone == VoiceCommands.ZONE ? await GetVoiceTokenAsync(session) : session;
        KeyValues proof = new KeyValues().PutUtf(Profile.OSTRA_ENGINE_TOKEN, token);
        KeyValues login = new KeyValues().PutUtf("user", "mob").PutUtf("zone", zone).PutObject("data", proof);
        Write(connection, new Frame(FrameKind.Login, Data: login));
        // After a refusal, the server closes the connection without any other response.
        await HearAsync(connection, frame => frame.Kind is FrameKind.LoggedIn or FrameKind.Refused, timeout.Token);
        if (zone == RoomSignIn.ZONE)
        {
            Write(connection, new Frame(FrameKind.Command, Number: 0, ZoneSendCommands.HOST_GAME, new KeyValues().PutByte(RequestKeys.MODE, (byte)mode)));
            mRoom = (int)(await HearAsync(connection, frame => frame.Kind == FrameKind.RoomJoined, timeout.Token)).Number;
            Code = CodeIn(await HearAsync(connection, frame => CodeIn(frame) is not null, timeout.Token));
            Write(connection, new Frame(FrameKind.Command, mRoom, RoomSendCommands.START_MATCH, new KeyValues()));
        }
        mConnection = connection;
        _ = ReadAllAsync(connection);
    }

    /// <summary>Sends a message again and again for the given time. Afterwards the client is disconnected.</summary>
    /// <param name="message">Creates the message for the room with this number. The flag chooses one of two versions, which are sent in turn.</param>
    public async Task FloodAsync(Func<int, bool, Frame> message, TimeSpan time)
    {
        Frame one = message(mRoom, false);
        Frame other = message(mRoom, true);
        var frames = new FrameBuffer();
        int count = 0;
        while (frames.Length < kBatchBytes)
        {
            frames.Add(one);
            frames.Add(other);
            count += 2;
        }
        byte[] batch = frames.Written.ToArray();
        using var end = new CancellationTokenSource(time);
        try
        {
            while (true)
            {
                await mConnection!.WriteAsync(batch, end.Token);
                Sent += count;
            }
        }
        catch (Exception e) when (e is IOException or OperationCanceledException)
        {
            // The server has disconnected the client, or the time is over. Part of a message may have been sent, so the connection can't be used again.
            Leave();
        }
    }

    /// <summary>Makes a call again and again for the given time, with many calls open at once.</summary>
    public async Task FloodAsync(MethodDescriptor call, TimeSpan time)
    {
        Metadata headers = HeadersOf(await SignInAsync());
        var method = new Method<byte[], byte[]>(MethodType.Unary, call.Service.FullName, call.Name, sBytes, sBytes);
        byte[] request = Fill(call.InputType, depth: 3).ToByteArray();
        var watch = Stopwatch.StartNew();
        await Task.WhenAll(Enumerable.Range(0, kCallsAtOnce).Select(_ => CallRepeatedlyAsync()));

        async Task CallRepeatedlyAsync()
        {
            while (watch.Elapsed < time)
            {
                try
                {
                    await mCalls.CreateCallInvoker().AsyncUnaryCall(method, host: null, new CallOptions(headers, deadline: DateTime.UtcNow + time), request);
                }
                catch (RpcException)
                {
                    // The call was refused, or not answered in time.
                }
                Sent++;
            }
        }
    }

    public void Dispose()
    {
        Leave();
        mCalls.Dispose();
    }

    /// <summary>Opens a new session, and returns its token. A flood may have opened so many that the old one is no longer valid.</summary>
    async Task<string> SignInAsync() => (await new Api.Player.PlayerClient(mCalls).CreateSessionAsync(
        new() { PlayerId = player.Id, DeviceId = device, Force = true }, deadline: DateTime.UtcNow + sTimeout)).Token;

    /// <summary>Requests the token with which the player signs in to the zone for the voice chat.</summary>
    async Task<string> GetVoiceTokenAsync(string session)
    {
        var response = await new Api.Audio.AudioClient(mCalls).GenerateTokenAsync(new() { PlayerId = player.Id }, HeadersOf(session));
        return response.Token;
    }

    static Metadata HeadersOf(string token) => new() { { "authorization", "Bearer " + token } };

    void Leave()
    {
        mConnection?.Dispose();
        mConnection = null;
        Code = null;
    }

    /// <summary>Returns the room's code if the message contains it.</summary>
    static string? CodeIn(Frame frame)
    {
        if (frame.Name == RoomHandleCommands.GAME_ENTERED) return frame.Data?.GetObject(ResponseKeys.GAME)?.GetText(Game.CODE);
        if (frame.Name != AcsContract.FULLGAME) return null;
        var actors = StateHelper.DiffStateFromSFS(frame.Data!).NewActors!;
        return actors.Find(actor => actor.Type == Types.GAME).FindOne<GeneralSettings>(Types.GENERAL_SETTINGS)?.code;
    }

    static void Write(SslStream connection, Frame frame)
    {
        var frames = new FrameBuffer();
        frames.Add(frame);
        connection.Write(frames.Written);
    }

    /// <summary>Reads and ignores all messages until the connection ends.</summary>
    static async Task ReadAllAsync(SslStream connection)
    {
        while (true) await ReadAsync(connection, CancellationToken.None);
    }

    /// <summary>Reads messages until one fulfils the condition, and returns it.</summary>
    static async Task<Frame> HearAsync(SslStream connection, Predicate<Frame> isMeant, CancellationToken end)
    {
        while (true)
        {
            Frame frame = await ReadAsync(connection, end);
            if (isMeant(frame)) return frame;
        }
    }

    static async Task<Frame> ReadAsync(SslStream connection, CancellationToken end)
    {
        byte[] size = new byte[Frame.SizeBytes];
        await connection.ReadExactlyAsync(size, end);
        byte[] content = new byte[BinaryPrimitives.ReadInt32LittleEndian(size)];
        await connection.ReadExactlyAsync(content, end);
        return Frame.Read(content);
    }

    /// <summary>Creates a request in which nearly every field has a value. Whole numbers are high, so that long lists are requested.</summary>
    IMessage Fill(MessageDescriptor kind, int depth)
    {
        IMessage message = kind.Parser.ParseFrom([]);
        foreach (FieldDescriptor field in kind.Fields.InDeclarationOrder())
        {
            bool isMessageToSkip = field.FieldType == FieldType.Message && (depth == 0 || field.MessageType.File.Package != kind.File.Package);
            if (field.IsMap || isMessageToSkip) continue;
            object value = field.FieldType switch
            {
                FieldType.String => TextFor(field.JsonName),
                FieldType.Message => Fill(field.MessageType, depth - 1),
                FieldType.Bool => true,
                FieldType.Enum => field.EnumType.Values[^1].Number,
                FieldType.Int32 or FieldType.SInt32 => 100,
                FieldType.UInt32 => 100u,
                FieldType.Int64 or FieldType.SInt64 => 100L,
                FieldType.UInt64 => 100ul,
                FieldType.Float => 1f,
                FieldType.Double => 1d,
                FieldType.Bytes => ByteString.CopyFromUtf8("a"),
                _ => throw new NotSupportedException(field.FullName),
            };
            if (field.IsRepeated) ((System.Collections.IList)field.Accessor.GetValue(message)).Add(value);
            else field.Accessor.SetValue(message, value);
        }
        return message;
    }

    string TextFor(string fieldName)
    {
        if (fieldName.Contains("playerId", StringComparison.OrdinalIgnoreCase)) return player.Id;
        return fieldName.EndsWith("Json", StringComparison.Ordinal) ? "{}" : "a";
    }
}
