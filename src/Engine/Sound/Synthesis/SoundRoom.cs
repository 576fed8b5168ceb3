using System.Text.Json;

namespace Engine;

/// <summary>The walls of a small room.</summary>
sealed class SoundRoom(JsonElement json)
{
    const int OtherSide = 31;
    static readonly int[] combs = [1427, 1637, 1801, 1999], passes = [443, 137];

    readonly double damp = json.Number("damp", 0.4), mix = json.Number("mix", 1);

    public double Tail { get; } = json.GetProperty("time").GetDouble();

    /// <summary>One side's walls, still silent. They remember what they were given, so a sound can pass them piece by piece.</summary>
    public Walls Open(int side) => new(this, OtherSide * side);

    public sealed class Walls(SoundRoom room, int longer)
    {
        readonly Line[] combLines =
            [.. combs.Select(length => new Line(length + longer, Math.Pow(10, -3.0 * (length + longer) / (SoundClip.Rate * room.Tail))))];
        readonly Line[] passLines = [.. passes.Select(length => new Line(length + longer, 0.5))];

        /// <summary>What is heard of the room now.</summary>
        public double Answer(double input)
        {
            double wet = 0;
            foreach (var line in combLines)
            {
                double late = line.Oldest;
                wet += late / 4;
                line.Soft = late * (1 - room.damp) + line.Soft * room.damp;
                line.Put(input + line.Back * line.Soft);
            }
            foreach (var line in passLines)
            {
                double late = line.Oldest, v = wet + line.Back * late;
                wet = late - line.Back * v;
                line.Put(v);
            }
            return room.mix * wet;
        }
    }

    sealed class Line(int length, double back)
    {
        readonly double[] samples = new double[length];
        int at;

        public double Soft;
        public double Back => back;
        public double Oldest => samples[at];

        public void Put(double sample)
        {
            samples[at] = sample;
            if (++at == length) at = 0;
        }
    }
}
