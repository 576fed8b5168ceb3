/*
 * Sorts featured pages: Video for streamers, Image for fan art; None fits neither.
 */
namespace VelMora.Core;

public enum SocialFeatureType { None, Video, Image }
