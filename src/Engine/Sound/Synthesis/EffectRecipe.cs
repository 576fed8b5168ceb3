using System.Text.Json;

namespace Engine;

/// <summary>A noise of the game: layers, added up.</summary>
sealed class EffectRecipe : SoundRecipe
{
    readonly SoundLayer[] layers;
    readonly int round;
    readonly double varyPitch, varyGain;

    public EffectRecipe(string name, JsonElement json) : base(name, json)
    {
        layers = [.. json.GetProperty("layers").EnumerateArray().Select(layer => new SoundLayer(layer))];
        round = SoundClip.At(json.Number("loop", 0));
        (varyPitch, varyGain) = (json.Number("vary", 0, 0), json.Number("vary", 1, 0));
    }

    public override float Length => (round > 0 ? round : End(0) + Tail) / (float)SoundClip.Rate;

    public override SoundClip Render(int take)
    {
        var chance = new SoundChance($"{Name}/{take}");
        var playing = new SoundLayer.Playing(Shift: varyPitch * chance.Draw(), Level: SoundJson.Factor(varyGain * chance.Draw()));
        int lead = round > 0 ? Lead(End(take)) : 0;
        using var whole = new SampleMemory<float>(round > 0 ? lead + round : End(take) + Tail);
        using var played = new SampleMemory<float>(End(take));
        Span<float> dry = whole.Span, once = played.Span;
        for (int i = 0; i < layers.Length; i++)
        {
            if (layers[i].Steady) layers[i].RenderSteady(Seed(take, i), playing, round, dry);
            else layers[i].Render(Seed(take, i), playing, once);
        }
        for (int start = 0; start < dry.Length; start += round > 0 ? round : dry.Length)
            for (int i = 0; i < once.Length && start + i < dry.Length; i++) dry[start + i] += once[i];
        var mixdown = new Mixdown(1, dry.Length, Gain, Echo, Room);
        mixdown.Add(dry, dry, dry, dry);
        return mixdown.Finish(round > 0 ? lead : null);
    }

    string Seed(int take, int layer) => $"{Name}/{take}/{layer}";

    int End(int take) => layers.Select((layer, i) => layer.Steady ? 0 : layer.End(Seed(take, i), default)).Max();

    /// <summary>What passes before the first full round: there nothing rings over from before the start.</summary>
    int Lead(int end)
    {
        int swelling = layers.Max(layer => layer.Steady ? (int)Math.Ceiling(layer.Attack * SoundClip.Rate) : 0);
        return Math.Max(Math.Max(Math.Max(0, end - round), swelling) + Tail, SoundClip.Rate / 4);
    }
}
