namespace Client;

/// <summary>A clip that pays whoever watches it to its end.</summary>
public sealed class VideoAdFormat(IAdProvider provider, IAProviderEvents eventManager) : AdFormat(provider, eventManager)
{
    public override AdFormatType FormatType => AdFormatType.Video;
}
