namespace Client;

/// <summary>The entrance effect and the voice of a hero.</summary>
public sealed class EffectData
{
    /// <summary>Base id of the hero.</summary>
    public string heroId = "";
    public Template? storeIntroEffect;
    /// <summary>The hero's voice: "High", "Middle" or "Low". Each shout has a sound for every voice.</summary>
    public string voice = "Middle";
}
