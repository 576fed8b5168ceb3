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
    public Walls Open(int side) => new(this, StereoDifference * side);

    /// <summary>Feedback with which a comb filter has faded to a thousandth after <see cref="Tail"/> seconds.</summary>
    /// <param name="delay">Delay of the filter in samples.</param>
    double CombFeedback(int delay) => Math.Pow(10, -3.0 * delay / (SoundClip.Rate * Tail));

    public sealed class Walls(SoundRoom room, int longer)
    {
        readonly Line[] combLines = [.. combs.Select(length => new Line(length + longer, room.CombFeedback(length + longer)))];
        readonly Line[] passLines = [.. passes.Select(length => new Line(length + longer, feedback: 0.5))];

        /// <summary>Takes the next sample and returns the reverb at this moment.</summary>
        public double Answer(double input)
        {
            double wet = 0;
            foreach (var line in combLines)
            {
                double late = line.Oldest;
                wet += late / 4; // the mean of the four filters
                // High tones fade faster than low ones.
                line.Soft = late * (1 - room.damp) + line.Soft * room.damp;
                line.Put(input + line.Feedback * line.Soft);
            }
            // All-pass filters turn each echo into several, without making some tones louder than others.
            foreach (var line in passLines)
            {
                double late = line.Oldest;
                double delayed = wet + line.Feedback * late;
                wet = late - line.Feedback * delayed;
                line.Put(delayed);
            }
            return room.mix * wet;
        }
    }

    sealed class Line(int length, double feedback)
    {
        readonly double[] samples = new double[length];
        int at;

        public double Soft;
        public double Feedback => feedback;
        public double Oldest => samples[at];

        public void Put(double sample)
        {
            samples[at] = sample;
            at++;
            if (at == length) at = 0;
        }
    }
}
