using System.Buffers.Binary;
using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>Records what the player hears to a WAV file; without a sound device, what the player would hear.</summary>
sealed class SoundRecorder : IDisposable
{
    const int HeaderSize = 44, FrameBytes = 4;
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
            if (bytes.Length < heard.Length * 2) bytes = new byte[heard.Length * 2];
            var samples = MemoryMarshal.Cast<byte, short>(bytes.AsSpan(0, heard.Length * 2));
            for (int i = 0; i < heard.Length; i++) samples[i] = (short)(Math.Clamp(heard[i], -1, 1) * short.MaxValue);
            file.Write(bytes, 0, heard.Length * 2);
        }
    }

    void ActAsDevice()
    {
        var clock = Stopwatch.StartNew();
        long played = 0;
        float[] mix = new float[SoundClip.Rate / 100 * 2]; // a hundredth of a second, left and right
        while (!isOver)
        {
            // After a delay, this catches up on everything that a real device would have played.
            long due = (long)(clock.Elapsed.TotalSeconds * SoundClip.Rate);
            while (played < due)
            {
                SoundOutput.Mix(mix);
                played += mix.Length / 2;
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
        Text(0, "RIFF");
        Number(4, size + HeaderSize - 8);
        Text(8, "WAVEfmt ");
        Number(16, 16); // bytes of the format that follows
        Number(20, 1 | 2 << 16); // plain samples, two channels
        Number(24, SoundClip.Rate);
        Number(28, SoundClip.Rate * FrameBytes);
        Number(32, FrameBytes | 16 << 16); // 16 bits per sample
        Text(36, "data");
        Number(40, size);
        file.Position = 0;
        file.Write(header);
        file.Dispose();
    }
}
