using System.Text.Json;

namespace Engine;

/// <summary>A piece of music: patterns of notes, played by instruments.</summary>
sealed class MusicRecipe : SoundRecipe
{
    sealed record Instrument(SoundLayer[] Layers, double Gain, double Pan, double Room, double Echo, double Strum);
    readonly record struct Note(int At, string Instrument, double Pitch, double Length, double Level);

    readonly Dictionary<string, Instrument> instruments;
    readonly List<Note> notes = [];
    readonly int end, loopFrom;
    readonly bool loops;

    public MusicRecipe(string name, JsonElement json) : base(name, json)
    {
        instruments = json.GetProperty("instruments").EnumerateObject().ToDictionary(i => i.Name, i => new Instrument(
            [.. i.Value.GetProperty("layers").EnumerateArray().Select(layer => new SoundLayer(layer))],
            SoundJson.Factor(i.Value.Number("gain", 0)), i.Value.Number("pan", 0),
            i.Value.Number("room", 0), i.Value.Number("echo", 0), i.Value.Number("strum", 0)));
        double beat = 60 / json.GetProperty("tempo").GetDouble(), swing = json.Number("swing", 0), time = 0, loopTime = 0;
        int back = (int)json.Number("loop", -1), place = 0;
        foreach (var pattern in json.GetProperty("order").EnumerateArray())
        {
            if (place++ == back) loopTime = time;
            time += Write(json.GetProperty("patterns").GetProperty(pattern.GetString()!), time, beat, swing);
        }
        loops = back >= 0;
        (end, loopFrom) = (SoundClip.At(time), SoundClip.At(loopTime));
    }

    public override float Length => end / (float)SoundClip.Rate;

    /// <summary>Notes down a pattern that begins at <paramref name="time"/> and gives its length.</summary>
    double Write(JsonElement pattern, double time, double beat, double swing)
    {
        double step = pattern.Number("step", 0.25) * beat;
        var parts = pattern.GetProperty("parts").EnumerateObject()
            .Select(p => (p.Name, Steps: p.Value.GetString()!.Split([' ', '|'], StringSplitOptions.RemoveEmptyEntries))).ToArray();
        int steps = parts.Max(part => part.Steps.Length);
        foreach (var (player, played) in parts)
        {
            if (steps % played.Length != 0) throw new FormatException($"{Name}: {played.Length} steps of {player} do not fill {steps}");
            for (int i = 0; i < steps; i++)
            {
                string sign = played[i % played.Length];
                if (sign is "." or "-") continue;
                int held = 1;
                while (i + held < steps && played[(i + held) % played.Length] == "-") held++;
                Write(sign, player, time + (i + (i % 2 == 1 ? swing : 0)) * step, held * step);
            }
        }
        return steps * step;
    }

    void Write(string sign, string player, double at, double length)
    {
        double level = sign[^1] switch { '!' => SoundJson.Factor(3), '?' => SoundJson.Factor(-6), _ => 1 };
        foreach (string note in sign.TrimEnd('!', '?').Split('+'))
        {
            notes.Add(new(SoundClip.At(at), player, note == "x" ? 60 : SoundJson.Note(note), length, level));
            at += instruments[player].Strum;
        }
    }

    public override SoundClip Render(int take)
    {
        var played = new Dictionary<(string, double, double), double[]>();
        foreach (var note in notes)
        {
            var key = (note.Instrument, note.Pitch, note.Length);
            if (!played.ContainsKey(key)) played[key] = Play(note);
        }
        double[] SoundOf(Note note) => played[(note.Instrument, note.Pitch, note.Length)];

        int lead = loops ? notes.Max(n => Math.Max(0, n.At + SoundOf(n).Length - (n.At < loopFrom ? loopFrom : end))) + Tail : 0;
        int total = loops ? end + lead : notes.Max(n => n.At + SoundOf(n).Length) + Tail;
        double[][] sides = [new double[total], new double[total]];
        double[] toRoom = new double[total], toEcho = new double[total];
        foreach (var note in notes)
        {
            var instrument = instruments[note.Instrument];
            var samples = SoundOf(note);
            double gain = note.Level * instrument.Gain;
            double left = gain * Math.Min(1, 1 - instrument.Pan), right = gain * Math.Min(1, 1 + instrument.Pan);
            for (int start = note.At; start < total; start += end - loopFrom)
            {
                int count = Math.Min(samples.Length, total - start);
                for (int i = 0; i < count; i++)
                {
                    sides[0][start + i] += left * samples[i];
                    sides[1][start + i] += right * samples[i];
                    toRoom[start + i] += gain * instrument.Room * samples[i];
                    toEcho[start + i] += gain * instrument.Echo * samples[i];
                }
                if (!loops || note.At < loopFrom) break;
            }
        }
        Echo?.Add(toEcho, sides);
        Room?.Add(toRoom, sides);
        return SoundClip.Finish(sides, Gain, loops ? loopFrom + lead : null);
    }

    double[] Play(Note note)
    {
        var playing = new SoundLayer.Playing(note.Pitch, note.Length);
        var parts = instruments[note.Instrument].Layers.SelectMany((layer, i) => layer.Render($"{note.Instrument}/{i}", playing)).ToArray();
        var samples = new double[parts.Max(part => part.At + part.Samples.Length)];
        foreach (var (at, part) in parts) Add(part, samples, at, 0);
        return samples;
    }
}
