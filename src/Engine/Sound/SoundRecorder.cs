using System.Buffers.Binary;
using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>Records what the player hears to a WAV file; without a sound device, what the player would hear.</summary>
sealed class SoundRecorder : IDisposable
{
    const int HeaderSize = 44, Channels = 2, SampleBytes = sizeof(short), FrameBytes = Channels * SampleBytes;
    static readonly TimeSpan Interval = TimeSpan.FromMilliseconds(10);

    readonly FileStream file;
    readonly Thread? device;
    readonly Lock gate = new();
    byte[] bytes = [];
    volatile bool isOver;

    /// <param name="actsAsDevice">True if there is no sound device. The recorder then requests the sounds itself, as fast as a device would.</param>
    public SoundRecorder(string path, bool actsAsDevice)
    {
        file = File.Create(path);
        file.Write(new byte[HeaderSize]);
        if (!actsAsDevice) return;
        device = new Thread(ActAsDevice) { IsBackground = true, Name = "pretended speaker", Priority = ThreadPriority.AboveNormal };
        device.Start();
    }

    public void Write(ReadOnlySpan<float> heard)
    {
        lock (gate)
        {
            if (isOver) return;
            int size = heard.Length * SampleBytes;
            if (bytes.Length < size) bytes = new byte[size];
            var samples = MemoryMarshal.Cast<byte, short>(bytes.AsSpan(0, size));
            for (int i = 0; i < heard.Length; i++) samples[i] = (short)(Math.Clamp(heard[i], -1, 1) * short.MaxValue);
            file.Write(bytes, 0, size);
        }
    }

    void ActAsDevice()
    {
        var clock = Stopwatch.StartNew();
        long played = 0;
        float[] mix = new float[SoundClip.Rate / 100 * Channels]; // a hundredth of a second
        while (!isOver)
        {
            // After a delay, this catches up on everything that a real device would have played.
            long due = (long)(clock.Elapsed.TotalSeconds * SoundClip.Rate);
            while (played < due)
            {
                SoundOutput.Mix(mix); // also passes the samples to Write
                played += mix.Length / Channels;
            }
            Thread.Sleep(Interval);
        }
    }

    public void Dispose()
    {
        lock (gate)
        {
            if (isOver) return;
            isOver = true;
        }
        device?.Join();
        int size = (int)file.Length - HeaderSize;
        byte[] header = new byte[HeaderSize];
        void Text(int at, string text) => Encoding.ASCII.GetBytes(text, header.AsSpan(at));
        void Number(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(at), value);
        void ShortNumber(int at, short value) => BinaryPrimitives.WriteInt16LittleEndian(header.AsSpan(at), value);
        Text(0, "RIFF");
        Number(4, size + HeaderSize - 8); // bytes of the file that follow
        Text(8, "WAVEfmt ");
        Number(16, 16); // bytes of the format that follows
        ShortNumber(20, 1); // uncompressed samples
        ShortNumber(22, Channels);
        Number(24, SoundClip.Rate);
        Number(28, SoundClip.Rate * FrameBytes);
        ShortNumber(32, FrameBytes);
        ShortNumber(34, SampleBytes * 8); // bits per sample
        Text(36, "data");
        Number(40, size);
        file.Position = 0;
        file.Write(header);
        file.Dispose();
    }
}
