using System.Text.Json;

namespace Engine;

/// <summary>A short echo, which changes sides in stereo.</summary>
sealed class SoundEcho(JsonElement json)
{
    readonly double time = json.GetProperty("time").GetDouble(), feedback = json.GetProperty("feedback").GetDouble();
    readonly double cutoffHertz = json.GetProperty("low").GetDouble(), mix = json.Number("mix", absent: 1);

    /// <summary>Seconds until the echo has faded to a thousandth.</summary>
    public double Tail
    {
        get
        {
            if (feedback <= 0) return time;
            double repeats = Math.Ceiling(Math.Log(0.001) / Math.Log(feedback));
            return time * (1 + repeats);
        }
    }

    /// <summary>Creates the delay lines, which are still silent. They keep their state, so that a sound can be processed block by block.</summary>
    public Lines Open(int channels) => new(this, channels);

    public sealed class Lines(SoundEcho echo, int channels)
    {
        /// <summary>Coefficient of a low-pass filter, which makes the echo duller each time it returns.</summary>
        readonly double soften = 1 - Math.Exp(-2 * Math.PI * echo.cutoffHertz / SoundClip.Rate);
        readonly double[][] lines = [.. Enumerable.Range(0, channels).Select(_ => new double[SoundClip.At(echo.time)])];
        readonly double[] heard = new double[channels];

        /// <summary>Index of the oldest sample in the lines, which is heard next and then replaced.</summary>
        int at;

        public double Heard(int channel) => echo.mix * heard[channel];

        public void Put(double input)
        {
            for (int channel = 0; channel < heard.Length; channel++) heard[channel] += soften * (lines[channel][at] - heard[channel]);
            bool isStereo = heard.Length > 1;
            if (isStereo)
            {
                // The sound enters on the left. What was heard on one side returns on the other.
                lines[0][at] = input + echo.feedback * heard[1];
                lines[1][at] = echo.feedback * heard[0];
            }
            else lines[0][at] = input + echo.feedback * heard[0];
            at++;
            if (at == lines[0].Length) at = 0;
        }
    }
}
