namespace Client;

/// <summary>Background of a text that fades in and out. It is always as visible as the text.</summary>
public sealed class SpeechPlate : Component
{
    [Field] Graphic mPlate = null!;
    [Field] Label mWords = null!;

    protected override void OnFrame() => mPlate.Alpha = mWords.Text.Length > 0 ? mWords.Alpha : 0;
}
