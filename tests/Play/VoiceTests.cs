using System.Runtime.InteropServices;
using System.Text.Json.Nodes;
using Xunit;

namespace Play;

/// <summary>Tests voice chat between two friends in a lobby. The host's game uses SDL's audio devices, which are files in this test.</summary>
public sealed class VoiceTests
{
    /// <summary>Samples per second.</summary>
    const int kRate = 48000;

    /// <summary>Bytes before the samples in a WAV file.</summary>
    const int kHeader = 44;

    /// <summary>Bytes of a stereo sample as the loudspeaker gets it.</summary>
    const int kFrame = 8;

    /// <summary>Index of the other friend in the list of a voice channel's players, which begins with the local player.</summary>
    const int kOther = 1;

    /// <summary>Frequencies in hertz of the two notes that each friend whistles. Music never has both at once, so a recording shows who is heard.</summary>
    static readonly int[] sHostNotes = [900, 2330], sFriendNotes = [1540, 2870];

    [Fact]
    public async Task Friends_hear_each_other_as_long_as_both_want_to()
    {
        using var folder = new TemporaryFolder();
        float[] whistle = Whistle(sHostNotes);
        File.WriteAllBytes(folder / "microphone", MemoryMarshal.AsBytes<float>(whistle).ToArray());
        WriteWave(folder / "friend.wav", Whistle(sFriendNotes));
        await using var host = await PlayedGame.StartAsync(window: true, environment: new Dictionary<string, string>
        {
            ["SDL_AUDIO_DRIVER"] = "disk",
            ["SDL_AUDIO_DISK_INPUT_FILE"] = folder / "microphone",
            ["SDL_AUDIO_DISK_OUTPUT_FILE"] = folder / "loudspeaker",
        });
        await host.Wait("Home_Screen", 60);
        await host.Do("run 1.5");
        await host.Do("host MURDER_MYSTERY");
        await host.Wait("Scene_ClassicLobby");
        var room = await host.State();
        Assert.Null(room["voice"]);

        await using var friend = await host.Invite();
        await friend.Wait("Home_Screen", 60);
        await friend.Do("run 1.5");
        await LobbyTests.JoinByCode(friend, room, "Scene_ClassicLobby");
        // Microphones stay off until their players have agreed.
        foreach (var game in new[] { host, friend })
        {
            await game.Wait("PermissionDialog");
            Assert.False((bool)(await game.State())["voice"]!["mic"]!);
            await game.Do("run 0.5");
            await game.Tap("Positive");
            await game.WaitForState(state => (bool?)state["voice"]?["mic"] == true);
        }
        await friend.Do($"mic {folder / "friend.wav"}");

        await Until(IsHostHeard, "the host's microphone in the friend's game");
        await Until(IsFriendHeard, "the friend in the host's loudspeaker");
        await host.Tap("Controls/Buttons/Mic/Face");
        await friend.WaitForState(state => !IsMicOn(state, kOther));
        // What was said before may still be on its way.
        await Until(async () => !await IsHostHeard(), "silence after the host has turned the microphone off");
        await host.Tap("Controls/Buttons/Mic/Face");
        await friend.WaitForState(state => IsMicOn(state, kOther));
        await friend.Tap("Controls/Buttons/Speaker/Face");
        Assert.False(await IsHostHeard(), "a loudspeaker that is off plays nothing");

        await friend.Tap("Controls/Buttons/Speaker/Face");
        await friend.Tap("Controls/List");
        await friend.Do("run 0.5");
        await friend.Tap("Mute/Face");
        await friend.WaitForState(state => Host(state)?["heard"]?.GetValue<bool>() == false);
        await friend.Do("minimise");
        await host.WaitForState(state => state["voice"]!["people"]!.AsArray().Count == 1);
        await friend.Do("restore");
        await friend.WaitForState(state => Host(state) is not null);
        Assert.False(await IsHostHeard(), "a muted player stays muted when both meet again");
        await friend.Tap("Card/Close");
        await friend.Tap("Controls/Buttons/Mic/Face");
        await host.WaitForState(state => !IsMicOn(state, kOther));
        await friend.Do("key Escape");
        await friend.Wait("DefaultAlertDialog");
        await friend.Do("run 0.5");
        await friend.Tap("Negative"); // confirms that the friend leaves
        await host.WaitForState(state => state["voice"] is null);
        await friend.Wait("Home_Screen");
        await friend.Do("run 1.5");
        await LobbyTests.JoinByCode(friend, room, "Scene_ClassicLobby");
        await friend.WaitForState(state => Host(state) is not null);
        Assert.False((bool)(await friend.State())["voice"]!["mic"]!, "a microphone that was turned off stays off in the next room");

        // Repeats the check until it holds. The friend's game runs on in between.
        Task Until(Func<Task<bool>> check, string what) => new Collector(friend).Until(check, what);

        async Task<bool> IsHostHeard()
        {
            await friend.Do($"listen {folder / "heard.wav"}");
            await friend.Do("run 2");
            await friend.Do("listen");
            short[] heard = MemoryMarshal.Cast<byte, short>(File.ReadAllBytes(folder / "heard.wav").AsSpan(kHeader)).ToArray();
            var leftSide = heard.Where((_, i) => i % 2 == 0);
            return HasNotes([.. leftSide.Select(sample => sample / 32768f)], sHostNotes);
        }

        async Task<bool> IsFriendHeard()
        {
            long before = new FileInfo(folder / "loudspeaker").Length;
            await host.Do("run 2");
            using var file = new FileStream(folder / "loudspeaker", FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            file.Position = WholeFrames(before);
            byte[] played = new byte[WholeFrames(file.Length - file.Position)];
            file.ReadExactly(played);
            var leftSide = MemoryMarshal.Cast<byte, float>(played).ToArray().Where((_, i) => i % 2 == 0);
            return HasNotes([.. leftSide], sFriendNotes);

            static long WholeFrames(long bytes) => bytes / kFrame * kFrame;
        }
    }

    /// <summary>The host in the friend's list of the voice channel's players; null if the host isn't in it.</summary>
    static JsonNode? Host(JsonObject state) => state["voice"]?["people"]?.AsArray().ElementAtOrDefault(kOther);

    static bool IsMicOn(JsonObject state, int person) => (bool?)state["voice"]?["people"]?[person]?["mic"] == true;

    /// <summary>Two minutes of these notes, with a pause in each second.</summary>
    static float[] Whistle(int[] notes)
    {
        float[] second = new float[kRate];
        for (int i = 0; i < kRate / 2; i++)
        {
            float sum = 0;
            foreach (int note in notes) sum += MathF.Sin(2 * MathF.PI * note * i / kRate);
            second[i] = 0.2f * sum;
        }
        return [.. Enumerable.Repeat(second, 120).SelectMany(samples => samples)];
    }

    /// <summary>Whether both notes sound within the same twentieth of a second, each much louder than in any music.</summary>
    static bool HasNotes(float[] samples, int[] notes)
    {
        const int length = kRate / 20;
        var parts = samples.Chunk(length).Where(part => part.Length == length);
        return parts.Any(part => notes.All(note => Loudness(part, note) > 0.05));
    }

    /// <summary>Amplitude of the note, as a Fourier transform finds it.</summary>
    static double Loudness(float[] part, int note)
    {
        double x = 0, y = 0;
        for (int i = 0; i < part.Length; i++)
        {
            x += part[i] * Math.Cos(2 * Math.PI * note * i / kRate);
            y += part[i] * Math.Sin(2 * Math.PI * note * i / kRate);
        }
        return Math.Sqrt(x * x + y * y) * 2 / part.Length;
    }

    static void WriteWave(string path, float[] samples)
    {
        using var writer = new BinaryWriter(File.Create(path));
        writer.Write("RIFF"u8);
        writer.Write(samples.Length * 2 + kHeader - 8); // bytes after this number
        writer.Write("WAVEfmt "u8);
        writer.Write(16); // bytes of the following description
        writer.Write((short)1); // samples are not compressed
        writer.Write((short)1); // one channel
        writer.Write(kRate);
        writer.Write(kRate * 2); // bytes per second
        writer.Write((short)2); // bytes per sample
        writer.Write((short)16); // bits per sample
        writer.Write("data"u8);
        writer.Write(samples.Length * 2);
        foreach (float sample in samples) writer.Write((short)(sample * short.MaxValue));
    }

    sealed class TemporaryFolder : IDisposable
    {
        readonly DirectoryInfo mFolder = Directory.CreateTempSubdirectory("voice");

        public static string operator /(TemporaryFolder folder, string file) => Path.Combine(folder.mFolder.FullName, file);

        public void Dispose() => mFolder.Delete(recursive: true);
    }
}
