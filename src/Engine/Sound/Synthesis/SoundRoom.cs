using System.Text.Json;

namespace Engine;

/// <summary>The reverb of a small room.</summary>
sealed class SoundRoom(JsonElement json)
{
    /// <summary>Samples by which the delays of the right channel are longer.</summary>
    const int StereoDifference = 31;

    /// <summary>Delays of the comb and all-pass filters, in samples.</summary>
    static readonly int[] combs = [1427, 1637, 1801, 1999], passes = [443, 137];

    readonly double damp = json.Number("damp", absent: 0.4), mix = json.Number("mix", absent: 1);

    /// <summary>Seconds until the reverb has faded.</summary>
    public double Tail { get; } = json.GetProperty("time").GetDouble();

    /// <summary>Creates the reverb of one channel, which is still silent. It keeps its state, so that a sound can be processed block by block.</summary>
    /// <param name="side">0 for the left channel, 1 for the right one.</param>
    public Reverb Open(int side) => new(this, StereoDifference * side);

    /// <summary>Feedback with which a comb filter has faded to a thousandth after <see cref="Tail"/> seconds.</summary>
    /// <param name="delay">Delay of the filter in samples.</param>
    double CombFeedback(int delay) => Math.Pow(10, -3.0 * delay / (SoundClip.Rate * Tail));

    /// <summary>The reverb of one channel.</summary>
    /// <param name="longer">Samples by which the delays are longer than usual.</param>
    public sealed class Reverb(SoundRoom room, int longer)
    {
        readonly CombFilter[] combFilters = [.. combs.Select(delay => new CombFilter(delay + longer, room.CombFeedback(delay + longer), room.damp))];
        readonly AllPassFilter[] allPassFilters = [.. passes.Select(delay => new AllPassFilter(delay + longer))];

        /// <summary>Takes the next sample and returns the reverb at this moment.</summary>
        public double Next(double input)
        {
            double reverb = 0;
            foreach (var filter in combFilters) reverb += filter.Next(input) / 4; // the mean of the four filters
            foreach (var filter in allPassFilters) reverb = filter.Next(reverb);
            return room.mix * reverb;
        }
    }

    /// <summary>Repeats a sound again and again, each time more quietly.</summary>
    sealed class CombFilter(int delay, double feedback, double damp)
    {
        readonly DelayLine line = new(delay);

        /// <summary>The delayed sound with softened high tones.</summary>
        double soft;

        public double Next(double input)
        {
            double delayed = line.Oldest;
            // High tones fade faster than low ones.
            soft = delayed * (1 - damp) + soft * damp;
            line.Put(input + feedback * soft);
            return delayed;
        }
    }

    /// <summary>Turns each echo into several, without making some tones louder than others.</summary>
    sealed class AllPassFilter(int delay)
    {
        const double Feedback = 0.5;

        readonly DelayLine line = new(delay);

        public double Next(double input)
        {
            double delayed = line.Oldest;
            double stored = input + Feedback * delayed;
            line.Put(stored);
            return delayed - Feedback * stored;
        }
    }

    /// <summary>Keeps the latest samples.</summary>
    sealed class DelayLine(int length)
    {
        readonly double[] samples = new double[length];
        int at;

        public double Oldest => samples[at];

        /// <summary>Replaces the oldest sample.</summary>
        public void Put(double sample)
        {
            samples[at] = sample;
            at++;
            if (at == length) at = 0;
        }
    }
}
