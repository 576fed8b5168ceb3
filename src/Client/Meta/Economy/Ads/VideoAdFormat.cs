namespace Client;

/// <summary>An ad that pays players who watch it to the end.</summary>
public sealed class VideoAdFormat(IAdProvider provider, IAProviderEvents eventManager) : AdFormat(provider, eventManager)
{
    public override AdFormatType FormatType => AdFormatType.Video;
}
