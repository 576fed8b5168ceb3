using System.Text.Json;

namespace Engine;

/// <summary>Recipe of a sound effect: layers that are mixed together.</summary>
sealed class EffectRecipe : SoundRecipe
{
    readonly SoundLayer[] layers;

    /// <summary>Samples in a loop; 0 if the effect doesn't loop.</summary>
    readonly int loopLength;

    /// <summary>How far each variant may differ from the recipe: in pitch, in semitones, and in level, in decibels.</summary>
    readonly double varyPitch, varyGain;

    public EffectRecipe(string name, JsonElement json) : base(name, json)
    {
        layers = [.. json.GetProperty("layers").EnumerateArray().Select(layer => new SoundLayer(layer))];
        loopLength = SoundClip.At(json.Number("loop", absent: 0));
        varyPitch = json.NumberAt("vary", index: 0);
        varyGain = json.NumberAt("vary", index: 1);
    }

    public override float Length => (loopLength > 0 ? loopLength : End(take: 0) + Tail) / (float)SoundClip.Rate;

    public override SoundClip Render(int take)
    {
        var chance = new SoundChance($"{Name}/{take}");
        var playing = new SoundLayer.Playing(Shift: varyPitch * chance.Draw(), Level: SoundJson.Factor(varyGain * chance.Draw()));
        bool loops = loopLength > 0;
        int end = End(take);
        int lead = loops ? LengthBeforeLoop(end) : 0;
        int length = loops ? lead + loopLength : end + Tail;
        using var dryMemory = new SampleMemory<float>(length);
        using var onceMemory = new SampleMemory<float>(end);
        // "dry" is the whole sound before echo and reverb. "once" contains the layers that aren't steady, played a single time.
        Span<float> dry = dryMemory.Span, once = onceMemory.Span;
        for (int i = 0; i < layers.Length; i++)
        {
            if (layers[i].Steady) layers[i].RenderSteady(Seed(take, i), playing, loopLength, dry);
            else layers[i].Render(Seed(take, i), playing, once);
        }
        if (loops)
        {
            // Layers that aren't steady begin anew in each round, and may ring on into the next one.
            for (int start = 0; start < dry.Length; start += loopLength) Add(once, dry[start..]);
        }
        else Add(once, dry);
        var mixdown = new Mixdown(channels: 1, dry.Length, Gain, Echo, Room);
        mixdown.Add(left: dry, right: dry, toEcho: dry, toRoom: dry);
        return mixdown.Finish(loopStart: loops ? lead : null);
    }

    /// <summary>Mixes samples into a buffer, from its start. Samples beyond its end are left out.</summary>
    static void Add(ReadOnlySpan<float> samples, Span<float> into)
    {
        for (int i = 0; i < samples.Length && i < into.Length; i++) into[i] += samples[i];
    }

    string Seed(int take, int layer) => $"{Name}/{take}/{layer}";

    /// <summary>Number of samples until the last layer is over, not counting steady ones. The number doesn't depend on pitch and level.</summary>
    int End(int take) => layers.Select((layer, i) => layer.Steady ? 0 : layer.End(Seed(take, i), playing: default)).Max();

    /// <summary>Number of samples before the loop begins. After them, every round sounds the same, including what rings on from earlier rounds.</summary>
    int LengthBeforeLoop(int end)
    {
        int attack = layers.Max(layer => layer.Steady ? (int)Math.Ceiling(layer.Attack * SoundClip.Rate) : 0);
        int ringing = Math.Max(0, end - loopLength);
        // Filters need up to a quarter of a second to settle.
        return Math.Max(Math.Max(ringing, attack) + Tail, SoundClip.Rate / 4);
    }
}
