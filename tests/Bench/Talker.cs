/*
 * Runs scripted players in a process of their own, so that a benchmark has company that plays and
 * talks. Start launches this same assembly with the argument "talkers", and TalkAll does the work
 * in that child process. The two exchange nothing but lines on standard input and output: the
 * parent sends the address, the child answers "ready", the next line starts the match, and the end
 * of the input stops the talking. Enter registers each player with the backend before its
 * constructor opens the room and voice connections, and Say then runs once per turn for each
 * talker.
 */
using System.Diagnostics;
using System.Globalization;
using Api;
using Engine;
using Grpc.Core;
using Grpc.Net.Client;
using Protocol;
using Server.Tests.Rooms;

namespace Bench;

/// <summary>A scripted player who joins the next team match and talks there all the time. All talkers share one process.</summary>
sealed class Talker
{
    internal const int kTalkers = 3;

    /// <summary>Length of the repeated speech and of a syllable, in packets.</summary>
    const int kPackets = 100, kSyllable = 12;

    /// <summary>Milliseconds of sound in a packet.</summary>
    const int kPacketMilliseconds = 20;

    readonly ScriptedPlayer mPlayer;
    /// <summary>
    /// The voice connection signs in separately from the room connection of mPlayer, so mIsSignedIn
    /// says nothing about mPlayer.IsSignedIn.
    /// </summary>
    readonly RealtimeClient mVoice = new();
    readonly byte[][] mSpeech = [.. MakeSpeech()];
    bool mIsSignedIn, mHasJoined;

    Talker(string name, int port, string thumbprint, string session, string token)
    {
        mPlayer = new ScriptedPlayer(name, port, thumbprint, session);
        // The handlers are attached before Connect is called, so that neither event can be missed.
        // Login has to wait for the connection, and therefore sits in its handler.
        mVoice.Connection += (_, _) => mVoice.Login(name, password: "", VoiceCommands.ZONE,
            new KeyValues(capacity: 1).PutUtf(Protocol.Rooms.Profile.OSTRA_ENGINE_TOKEN, token));
        mVoice.LoggedIn += () => mIsSignedIn = true;
        mVoice.Connect(new RealtimeSettings("127.0.0.1", port, shown => shown.Thumbprint == thumbprint));
    }

    /// <summary>
    /// Starts the process and waits until all talkers have signed in. They join a match when the process reads a line, and leave when its input ends.
    /// </summary>
    internal static Process Start(Server.LocalServer server)
    {
        var process = Process.Start(new ProcessStartInfo("dotnet", [typeof(Talker).Assembly.Location, "talkers"])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        })!;
        // TalkAll splits this line at the spaces and takes the values by position, so the order
        // here must match the indices there.
        process.StandardInput.WriteLine($"{server.BackendPort} {server.RoomPort} {server.Certificate.Thumbprint}");
        // Blocks until the child writes its first line. Nothing in the child may print before
        // "ready", or the wait would end too early.
        process.StandardOutput.ReadLine();
        return process;
    }

    internal static async Task TalkAll()
    {
        string[] address = Console.ReadLine()!.Split(' ');
        string backendPort = address[0], thumbprint = address[2];
        int roomPort = int.Parse(address[1], CultureInfo.InvariantCulture);
        using var channel = GrpcChannel.ForAddress($"https://127.0.0.1:{backendPort}", new GrpcChannelOptions
        {
            HttpHandler = new SocketsHttpHandler
            {
                SslOptions = { RemoteCertificateValidationCallback = (_, shown, _, _) => shown?.GetCertHashString() == thumbprint },
            },
        });
        Talker[] all = await Task.WhenAll(Enumerable.Range(0, kTalkers).Select(number => Enter($"Talker{number}", channel, roomPort, thumbprint)));
        // This covers only the room connections. A voice login may still be pending after "ready",
        // which is why Say tests mIsSignedIn itself.
        foreach (Talker talker in all) await talker.mPlayer.Until(() => talker.mPlayer.IsSignedIn, "signed in");
        Console.WriteLine("ready");
        Console.ReadLine();
        foreach (Talker talker in all) talker.mPlayer.QuickPlay("QVTDM");
        // Reads on another thread, so that the loop can go on talking. The task completes when the
        // input ends, but another line would complete it as well.
        Task<string?> end = Task.Run(Console.ReadLine);
        for (int i = 0; !end.IsCompleted; i++)
        {
            foreach (Talker talker in all) talker.Say(i);
            await Task.Delay(kPacketMilliseconds);
        }
    }

    static async Task<Talker> Enter(string name, GrpcChannel channel, int port, string thumbprint)
    {
        var account = new Player.PlayerClient(channel);
        // The order of the calls matters: the reply brings the player id and the token that the
        // two later calls need.
        var registered = await account.RegisterProfileAsync(
            new ProfileRegistrationRequest { Type = ProfileType.AndroidDevice, ProfileId = name, DeviceId = name, DisplayName = name });
        string id = registered.Profile.PlayerId;
        var headers = new Metadata { { "Authorization", "Bearer " + registered.Token } };
        await account.RegisterForGameAsync(new GameRegistrationRequest { GameId = "zun", PlayerId = id }, headers);
        var token = await new Audio.AudioClient(channel)
            .GenerateTokenAsync(new GenerateTokenRequest { GameId = "zun", PlayerId = id, Action = "login" }, headers);
        return new Talker(name, port, thumbprint, registered.Token, token.Token);
    }

    /// <summary>Joins the voice chat as soon as the player is in a room. From then on, each call sends a packet of speech.</summary>
    void Say(int turn)
    {
        mPlayer.Listen();
        mVoice.ProcessEvents();
        if (!mHasJoined && mIsSignedIn && mPlayer.State is not null)
        {
            // Set before sending, so that JOIN goes out only once. The first packet of speech
            // follows in the same turn.
            mHasJoined = true;
            mVoice.SendToZone(VoiceCommands.JOIN, new KeyValues(capacity: 1).PutUtf(VoiceCommands.CHANNEL, mPlayer.Settings.code));
        }
        // The speech repeats: turn 100 sends packet 0 again.
        if (mHasJoined) mVoice.SendToZone(VoiceCommands.SPEECH, new KeyValues(capacity: 1).PutBytes(VoiceCommands.PACKET, mSpeech[turn % kPackets]));
    }

    /// <summary>Makes two seconds of sound that resembles speech.</summary>
    static IEnumerable<byte[]> MakeSpeech()
    {
        using var encoder = new SpeechEncoder();
        var chance = new Random(1);
        byte[] packet = new byte[VoiceCommands.LargestPacket];
        for (int i = 0; i < kPackets; i++)
        {
            int syllable = i / kSyllable;
            // The first 8 packets of a syllable are loud and the last 4 are a pause. Packet 30,
            // for example, belongs to syllable 2 at position 6 and is loud, while packet 33 is at
            // position 9 and nearly silent.
            bool isPause = i % kSyllable >= kSyllable * 2 / 3;
            float radiansPerSample = 0.01f + 0.02f * (syllable % 3);
            float loudness = isPause ? 0.02f : 0.3f;
            float[] sound = new float[SpeechEncoder.PacketSamples];
            for (int sample = 0; sample < sound.Length; sample++)
            {
                float noise = chance.NextSingle() - 0.5f;
                sound[sample] = loudness * (MathF.Sin(radiansPerSample * sample) + noise);
            }
            int length = encoder.Encode(sound, packet);
            // The range makes a copy, which is needed because the next round overwrites the
            // buffer.
            yield return packet[..length];
        }
    }
}
