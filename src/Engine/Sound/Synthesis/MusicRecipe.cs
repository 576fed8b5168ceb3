using System.Text.Json;

namespace Engine;

/// <summary>Recipe of a piece of music: patterns of notes that instruments play.</summary>
sealed class MusicRecipe : SoundRecipe
{
    /// <param name="Gain">Factor of the volume.</param>
    /// <param name="Pan">From -1 for the left to 1 for the right.</param>
    /// <param name="Room">Share of the sound that goes into the reverb.</param>
    /// <param name="Echo">Share of the sound that goes into the echo.</param>
    /// <param name="Strum">Seconds from one note of a chord to the next.</param>
    sealed record Instrument(SoundLayer[] Layers, double Gain, double Pan, double Room, double Echo, double Strum);

    /// <param name="At">First sample of the note.</param>
    /// <param name="Pitch">MIDI number of the note.</param>
    /// <param name="Length">Seconds until the note is released.</param>
    /// <param name="Level">Factor of the volume.</param>
    readonly record struct Note(int At, string Instrument, double Pitch, double Length, double Level);

    /// <summary>Samples that are mixed at a time.</summary>
    const int Block = 8192;

    /// <summary>MIDI number of the note C4.</summary>
    const int C4 = 60;

    readonly Dictionary<string, Instrument> instruments;
    readonly List<Note> notes = [];

    /// <summary>The end of the music in the recipe, and the beginning of its loop, in samples.</summary>
    readonly int end, loopFrom;
    readonly bool loops;

    public MusicRecipe(string name, JsonElement json) : base(name, json)
    {
        instruments = json.GetProperty("instruments").EnumerateObject().ToDictionary(i => i.Name, i => ReadInstrument(i.Value));
        double beat = 60 / json.GetProperty("tempo").GetDouble(), swing = json.Number("swing", absent: 0);
        // Position in the order at which the loop begins; -1 if there is no loop.
        int loopPattern = (int)json.Number("loop", absent: -1);
        double time = 0, loopTime = 0;
        foreach (var (index, pattern) in json.GetProperty("order").EnumerateArray().Index())
        {
            if (index == loopPattern) loopTime = time;
            time += AddNotes(json.GetProperty("patterns").GetProperty(pattern.GetString()!), time, beat, swing);
        }
        loops = loopPattern >= 0;
        end = SoundClip.At(time);
        loopFrom = SoundClip.At(loopTime);
    }

    static Instrument ReadInstrument(JsonElement json) => new(
        [.. json.GetProperty("layers").EnumerateArray().Select(layer => new SoundLayer(layer))],
        SoundJson.Factor(json.Number("gain", absent: 0)), json.Number("pan", absent: 0), json.Number("room", absent: 0),
        json.Number("echo", absent: 0), json.Number("strum", absent: 0));

    public override float Length => end / (float)SoundClip.Rate;

    /// <summary>Adds the notes of a pattern that begins at <paramref name="time"/>, and returns the length of the pattern in seconds.</summary>
    double AddNotes(JsonElement pattern, double time, double beat, double swing)
    {
        double step = pattern.Number("step", absent: 0.25) * beat;
        var parts = pattern.GetProperty("parts").EnumerateObject()
            .Select(p => (p.Name, Steps: p.Value.GetString()!.Split([' ', '|'], StringSplitOptions.RemoveEmptyEntries))).ToArray();
        int steps = parts.Max(part => part.Steps.Length);
        foreach (var (instrument, ownSteps) in parts)
        {
            if (steps % ownSteps.Length != 0) throw new FormatException($"{Name}: {ownSteps.Length} steps of {instrument} do not fill {steps}");
            // A short part is repeated until the longest one ends.
            string[] symbols = [.. Enumerable.Range(0, steps).Select(i => ownSteps[i % ownSteps.Length])];
            for (int i = 0; i < steps; i++)
            {
                if (symbols[i] is "." or "-") continue; // silence, or a held note that goes on
                int held = 1;
                while (i + held < steps && symbols[i + held] == "-") held++;
                // Swing is the share of a step by which every second step comes late.
                double delay = i % 2 == 1 ? swing : 0;
                AddNotes(symbols[i], instrument, time + (i + delay) * step, held * step);
            }
        }
        return steps * step;
    }

    /// <summary>Adds the notes of one step: <c>C4</c>, a chord such as <c>C4+E4</c>, or <c>x</c> for C4. A "!" makes them louder, a "?" softer.</summary>
    void AddNotes(string symbol, string instrument, double at, double length)
    {
        double level = symbol[^1] switch { '!' => SoundJson.Factor(decibels: 3), '?' => SoundJson.Factor(decibels: -6), _ => 1 };
        foreach (string note in symbol.TrimEnd('!', '?').Split('+'))
        {
            notes.Add(new(SoundClip.At(at), instrument, note == "x" ? C4 : SoundJson.Note(note), length, level));
            at += instruments[instrument].Strum;
        }
    }

    public override SoundClip Render(int take)
    {
        var played = new Dictionary<(string, double, double), SampleMemory<float>>();
        try
        {
            List<(Note, SampleMemory<float>)> sounding = [];
            foreach (var note in notes)
            {
                // Equal notes are rendered only once.
                var key = (note.Instrument, note.Pitch, note.Length);
                if (!played.TryGetValue(key, out var samples))
                {
                    samples = Play(note);
                    played.Add(key, samples);
                }
                sounding.Add((note, samples));
            }
            return Mix(sounding);
        }
        finally
        {
            foreach (var samples in played.Values) samples.Dispose();
        }
    }

    /// <summary>Number of samples for which a note still sounds after its part of the song: the introduction or the loop.</summary>
    int SamplesBeyondPart(Note note, int sampleCount)
    {
        int partEnd = note.At < loopFrom ? loopFrom : end;
        return Math.Max(0, note.At + sampleCount - partEnd);
    }

    SoundClip Mix(List<(Note Note, SampleMemory<float> Samples)> sounding)
    {
        int loopDelay = 0;
        int total;
        if (loops)
        {
            // Notes from before the loop, or from its last round, ring on after the loop has begun. So the clip goes on into the second round until they
            // have faded, and its loop begins and ends that much later than in the recipe. Then the jump back can't be heard.
            loopDelay = sounding.Max(s => SamplesBeyondPart(s.Note, s.Samples.Length)) + Tail;
            total = end + loopDelay;
        }
        else total = sounding.Max(s => s.Note.At + s.Samples.Length) + Tail;

        // If the file for the song can't be created, the mixdown keeps all samples in memory instead of a block.
        var song = SongFile.TryMake(total * 2); // left and right
        var mixdown = new Mixdown(channels: 2, length: song is null ? total : Block, Gain, Echo, Room, song);
        float[] left = new float[Block], right = new float[Block], toEcho = new float[Block], toRoom = new float[Block];
        int loopLength = end - loopFrom;
        for (int from = 0; from < total; from += Block)
        {
            int count = Math.Min(Block, total - from);
            Array.Clear(left);
            Array.Clear(right);
            Array.Clear(toEcho);
            Array.Clear(toRoom);
            foreach (var (note, samples) in sounding)
            {
                bool isInLoop = loops && note.At >= loopFrom;
                if (!isInLoop)
                {
                    Send(note, samples.Span, startInBlock: note.At - from, count);
                    continue;
                }
                // A note in the loop is heard again in every round.
                for (int start = note.At; start < from + count; start += loopLength) Send(note, samples.Span, startInBlock: start - from, count);
            }
            // The length of the left side counts for all four. The last block isn't full.
            mixdown.Add(left.AsSpan(0, count), right, toEcho, toRoom);
        }
        return mixdown.Finish(loopStart: loops ? loopFrom + loopDelay : null);

        // Adds the part of a note that sounds in the current block, if there is any. The start is negative if the note began before the block.
        void Send(Note note, ReadOnlySpan<float> samples, int startInBlock, int count)
        {
            bool isHeard = startInBlock < count && startInBlock + samples.Length > 0;
            if (!isHeard) return;
            var instrument = instruments[note.Instrument];
            double gain = note.Level * instrument.Gain;
            float toLeft = (float)(gain * Math.Min(1, 1 - instrument.Pan)), toRight = (float)(gain * Math.Min(1, 1 + instrument.Pan));
            float room = (float)(gain * instrument.Room), echo = (float)(gain * instrument.Echo);
            int heardStart = Math.Max(0, startInBlock);
            int heardEnd = Math.Min(count, startInBlock + samples.Length);
            for (int i = heardStart; i < heardEnd; i++)
            {
                float sample = samples[i - startInBlock];
                left[i] += toLeft * sample;
                right[i] += toRight * sample;
                toRoom[i] += room * sample;
                toEcho[i] += echo * sample;
            }
        }
    }

    SampleMemory<float> Play(Note note)
    {
        var playing = new SoundLayer.Playing(note.Pitch, note.Length);
        var layers = instruments[note.Instrument].Layers.Select((layer, i) => (Layer: layer, Seed: $"{note.Instrument}/{i}")).ToArray();
        var samples = new SampleMemory<float>(layers.Max(one => one.Layer.End(one.Seed, playing)));
        foreach (var (layer, seed) in layers) layer.Render(seed, playing, samples.Span);
        return samples;
    }
}
