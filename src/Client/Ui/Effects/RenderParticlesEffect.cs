/*
 * Creates one texture when the component starts, makes it the camera's target and wraps it in the
 * image's sprite, so that both share the same pixels; without a camera the image stays as it is.
 */
namespace Client;

/// <summary>Draws what a camera sees into an image of the UI.</summary>
public sealed class RenderParticlesEffect : Component
{
    [Field] Camera? particlesCamera;
    [Field] Vector2 imageResolution = new(256, 256);
    [Field] Image targetImage = null!;

    protected override void OnCreated()
    {
        particlesCamera ??= Node.Get<Camera>();
        if (particlesCamera == null) return;
        var renderTexture = new Texture((int)imageResolution.X, (int)imageResolution.Y);
        particlesCamera.Target = renderTexture;
        targetImage.Sprite = new Sprite(renderTexture);
    }
}
