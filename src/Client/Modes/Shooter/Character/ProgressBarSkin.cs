/*
 * Adds nothing to TeamColorSkin, whose three colours start as white.
 */
namespace Client;

public sealed class ProgressBarSkin : TeamColorSkin;
