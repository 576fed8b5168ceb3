namespace Client;

/// <summary>A picture that shows only where the mask above it does not.</summary>
public sealed class QZCutOutMask : Image
{
    protected override void OnCreated() => Masking = Masking.Outside;
}
