using System.Text.Json;

namespace Engine;

/// <summary>The walls of a small room.</summary>
sealed class SoundRoom(JsonElement json)
{
    const int OtherSide = 31;
    static readonly int[] combs = [1427, 1637, 1801, 1999], passes = [443, 137];

    readonly double damp = json.Number("damp", 0.4), mix = json.Number("mix", 1);

    public double Tail { get; } = json.GetProperty("time").GetDouble();

    public void Add(double[] input, double[][] sides)
    {
        for (int side = 0; side < sides.Length; side++)
        {
            var wet = new double[input.Length];
            foreach (int length in combs) Comb(input, wet, length + OtherSide * side);
            foreach (int length in passes) Pass(wet, length + OtherSide * side);
            for (int i = 0; i < input.Length; i++) sides[side][i] += mix * wet[i];
        }
    }

    void Comb(double[] input, double[] wet, int length)
    {
        var line = new double[length];
        double soft = 0, back = Math.Pow(10, -3.0 * length / (SoundClip.Rate * Tail));
        for (int i = 0, at = 0; i < input.Length; i++)
        {
            double y = line[at];
            wet[i] += y / 4;
            soft = y * (1 - damp) + soft * damp;
            line[at] = input[i] + back * soft;
            if (++at == length) at = 0;
        }
    }

    static void Pass(double[] wet, int length)
    {
        var line = new double[length];
        for (int i = 0, at = 0; i < wet.Length; i++)
        {
            double late = line[at], v = wet[i] + 0.5 * late;
            wet[i] = late - 0.5 * v;
            line[at] = v;
            if (++at == length) at = 0;
        }
    }
}
