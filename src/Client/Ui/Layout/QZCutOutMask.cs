namespace Client;

/// <summary>An image that is visible only outside of the mask above it.</summary>
public sealed class QZCutOutMask : Image
{
    protected override void OnCreated() => Masking = Masking.Outside;
}
