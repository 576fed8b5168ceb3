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

/// <summary>A modified client that sends the same message as fast as its connection allows.</summary>
sealed class Mob(ServerProcess server, TestPlayer player, string device, GameMode mode) : IDisposable
{
    const int kBatch = 16 * 1024, kCallsAtOnce = 50;
    static readonly TimeSpan sTimeout = TimeSpan.FromMinutes(1);
    static readonly Marshaller<byte[]> sBytes = Marshallers.Create(bytes => bytes, bytes => bytes);

    readonly GrpcChannel mCalls = server.Connect();
    SslStream? mConnection;
    string mZone = "";
    int mRoom;
    volatile bool mIsInOwnRoom;

    /// <summary>Number of messages and calls sent so far.</summary>
    public int Sent { get; private set; }

    /// <summary>Code of the room that this client has opened; null without one.</summary>
    public string? Code { get; private set; }

    /// <summary>Connects to a zone, unless the client is there already. In the zone for rooms, it opens a room of its own and starts the match.</summary>
    public async Task EnterAsync(string zone)
    {
        bool isInPlace = mZone == zone && (mIsInOwnRoom || zone != RoomSignIn.ZONE);
        if (mConnection is not null && isInPlace) return;
        Leave();
        using var timeout = new CancellationTokenSource(sTimeout);
        var socket = new TcpClient { NoDelay = true };
        await socket.ConnectAsync("127.0.0.1", server.RoomPort, timeout.Token);
        var connection = new SslStream(socket.GetStream(), false, (_, shown, _, _) => shown?.GetCertHashString() == server.Thumbprint);
        await connection.AuthenticateAsClientAsync("127.0.0.1");
        mZone = zone;
        string token = await SignInAsync();
        if (zone == VoiceCommands.ZONE)
            token = (await new Api.Audio.AudioClient(mCalls).GenerateTokenAsync(new() { PlayerId = player.Id }, HeadersOf(token))).Token;
        Write(connection, new Frame(FrameKind.Login, 0, "", new KeyValues().PutUtf("user", "mob").PutUtf("zone", zone)
            .PutObject("data", new KeyValues().PutUtf(Profile.OSTRA_ENGINE_TOKEN, token))));
        await HearAsync(connection, frame => frame.Kind is FrameKind.LoggedIn or FrameKind.Refused, timeout.Token);
        if (zone == RoomSignIn.ZONE)
        {
            Write(connection, new Frame(FrameKind.Command, 0, ZoneSendCommands.HOST_GAME, new KeyValues().PutByte(RequestKeys.MODE, (byte)mode)));
            mRoom = (int)(await HearAsync(connection, frame => frame.Kind == FrameKind.RoomJoined, timeout.Token)).Number;
            Code = CodeIn(await HearAsync(connection, frame => CodeIn(frame) is not null, timeout.Token));
            mIsInOwnRoom = true;
            Write(connection, new Frame(FrameKind.Command, mRoom, RoomSendCommands.START_MATCH, new KeyValues()));
        }
        mConnection = connection;
        _ = HearAsync(connection, LeavesOwnRoom, CancellationToken.None).ContinueWith(_ => { }, TaskScheduler.Default);

        bool LeavesOwnRoom(Frame frame)
        {
            if (frame.Kind is FrameKind.RoomLeft or FrameKind.RoomJoined && mConnection == connection) mIsInOwnRoom = false;
            return false;
        }
    }

    /// <param name="message">Creates the message for the room with this number. The flag chooses one of two messages that undo each other.</param>
    public async Task FloodAsync(Func<int, bool, Frame> message, TimeSpan time)
    {
        var frames = new FrameBuffer();
        int count = 0;
        for (Frame one = message(mRoom, false), other = message(mRoom, true); frames.Length < kBatch; count += 2)
        {
            frames.Add(one);
            frames.Add(other);
        }
        byte[] batch = frames.Written.ToArray();
        using var end = new CancellationTokenSource(time);
        try
        {
            for (; ; Sent += count) await mConnection!.WriteAsync(batch, end.Token);
        }
        catch (Exception e) when (e is IOException or OperationCanceledException)
        {
            // The server has disconnected the client, or the time ended in the middle of a message. The next flood needs another connection.
            Leave();
        }
    }

    public async Task FloodAsync(MethodDescriptor call, TimeSpan time)
    {
        Metadata headers = HeadersOf(await SignInAsync());
        var method = new Method<byte[], byte[]>(MethodType.Unary, call.Service.FullName, call.Name, sBytes, sBytes);
        byte[] request = Fill(call.InputType, depth: 3).ToByteArray();
        var watch = Stopwatch.StartNew();
        await Task.WhenAll(Enumerable.Range(0, kCallsAtOnce).Select(async _ =>
        {
            while (watch.Elapsed < time)
            {
                try
                {
                    await mCalls.CreateCallInvoker().AsyncUnaryCall(method, null, new CallOptions(headers, DateTime.UtcNow + time), request);
                }
                catch (RpcException)
                {
                    // The call was refused, or not answered in time.
                }
                Sent++;
            }
        }));
    }

    public void Dispose()
    {
        Leave();
        mCalls.Dispose();
    }

    /// <summary>Opens a new session. A flood may have opened so many that the old one is no longer valid.</summary>
    async Task<string> SignInAsync() => (await new Api.Player.PlayerClient(mCalls).CreateSessionAsync(
        new() { PlayerId = player.Id, DeviceId = device, Force = true }, deadline: DateTime.UtcNow + sTimeout)).Token;

    static Metadata HeadersOf(string token) => new() { { "authorization", "Bearer " + token } };

    void Leave()
    {
        mConnection?.Dispose();
        mConnection = null;
        Code = null;
    }

    static string? CodeIn(Frame frame) => frame.Name switch
    {
        RoomHandleCommands.GAME_ENTERED => frame.Data?.GetObject(ResponseKeys.GAME)?.GetText(Game.CODE),
        AcsContract.FULLGAME => StateHelper.DiffStateFromSFS(frame.Data!).NewActors!.Find(actor => actor.Type == Types.GAME)
            .FindOne<GeneralSettings>(Types.GENERAL_SETTINGS)?.code,
        _ => null,
    };

    static void Write(SslStream connection, Frame frame)
    {
        var frames = new FrameBuffer();
        frames.Add(frame);
        connection.Write(frames.Written);
    }

    static async Task<Frame> HearAsync(SslStream connection, Predicate<Frame> isMeant, CancellationToken end)
    {
        byte[] size = new byte[Frame.SizeBytes];
        while (true)
        {
            await connection.ReadExactlyAsync(size, end);
            byte[] content = new byte[BinaryPrimitives.ReadInt32LittleEndian(size)];
            await connection.ReadExactlyAsync(content, end);
            Frame frame = Frame.Read(content);
            if (isMeant(frame)) return frame;
        }
    }

    /// <summary>Creates a request in which every field has a value. Numbers are high, so that long lists are requested.</summary>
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
        if (fieldName.Contains("layerId")) return player.Id;
        return fieldName.EndsWith("Json", StringComparison.Ordinal) ? "{}" : "a";
    }
}
