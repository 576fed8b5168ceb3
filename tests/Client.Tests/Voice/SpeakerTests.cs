using Engine;
using VelMora.Voice;

namespace Client.Tests;

public class SpeakerTests
{
    [Fact]
    public void Speech_received_before_the_sound_output_stalled_is_dropped()
    {
        using var encoder = new SpeechEncoder();
        var clock = new StillClock();
        using var speaker = new SpeakerVoice("Ann", clock: clock);
        float[] whistle = [.. Enumerable.Range(0, SpeechEncoder.PacketSamples).Select(i => 0.3f * MathF.Sin(i * 0.125f))];
        byte[] packet = new byte[300];
        for (int i = 0; i < 6; i++)
        {
            int length = encoder.Encode(whistle, packet);
            speaker.AddPacket(packet[..length]);
        }

        // Six packets have arrived, and each measurement plays some of them.
        float usualVolume = PlayAndMeasure(packets: 1.5f);
        Assert.True(usualVolume > 0.1f);
        speaker.Volume = 0.1f;
        Assert.InRange(PlayAndMeasure(packets: 2), 0.05f * usualVolume, 0.2f * usualVolume);
        // Two packets are left, and half of one that is already decoded.
        clock.Milliseconds += 500;
        Assert.Equal(0, PlayAndMeasure(packets: 10));

        // Plays the next packets, and returns their highest volume.
        float PlayAndMeasure(float packets)
        {
            // The output has two channels.
            float[] heard = new float[(int)(packets * SpeechEncoder.PacketSamples) * 2];
            speaker.Mix(heard, loudness: 1);
            return heard.Max(MathF.Abs);
        }
    }

    sealed class StillClock : TimeProvider
    {
        internal long Milliseconds;

        public override long TimestampFrequency => 1000;

        public override long GetTimestamp() => Milliseconds;
    }
}
