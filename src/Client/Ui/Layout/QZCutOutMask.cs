namespace Client;

/// <summary>An image that is visible only where the nearest mask would normally hide it.</summary>
public sealed class QZCutOutMask : Image
{
    protected override void OnCreated() => Masking = Masking.Outside;
}
