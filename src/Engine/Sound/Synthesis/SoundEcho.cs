using System.Text.Json;

namespace Engine;

/// <summary>A short echo; in stereo it changes sides.</summary>
sealed class SoundEcho(JsonElement json)
{
    readonly double time = json.GetProperty("time").GetDouble(), feedback = json.GetProperty("feedback").GetDouble();
    readonly double low = json.GetProperty("low").GetDouble(), mix = json.Number("mix", 1);

    public double Tail => feedback <= 0 ? time : time * (1 + Math.Ceiling(Math.Log(0.001) / Math.Log(feedback)));

    public void Add(double[] input, double[][] sides)
    {
        double soften = 1 - Math.Exp(-2 * Math.PI * low / SoundClip.Rate);
        var lines = sides.Select(_ => new double[SoundClip.At(time)]).ToArray();
        var heard = new double[sides.Length];
        for (int i = 0, at = 0; i < input.Length; i++)
        {
            for (int side = 0; side < sides.Length; side++)
            {
                heard[side] += soften * (lines[side][at] - heard[side]);
                sides[side][i] += mix * heard[side];
            }
            lines[0][at] = input[i] + feedback * heard[^1];
            if (sides.Length > 1) lines[1][at] = feedback * heard[0];
            if (++at == lines[0].Length) at = 0;
        }
    }
}
