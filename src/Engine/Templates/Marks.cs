namespace Engine;

/// <summary>Marks a field or property that a template may set. The template must set it if it starts as null but isn't nullable.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public class FieldAttribute : Attribute;

/// <summary>Base class for attributes that mark a text as the name of content, such as an image. The content check reports names that don't exist.</summary>
public abstract class ContentNameAttribute : FieldAttribute;

/// <summary>Marks the name of an image.</summary>
public sealed class SpriteAttribute : ContentNameAttribute;

/// <summary>Marks the name of a sound.</summary>
public sealed class SoundAttribute : ContentNameAttribute;

/// <summary>Marks a term of the text tables.</summary>
public sealed class TermAttribute : ContentNameAttribute;

/// <summary>Marks the name of a template.</summary>
public sealed class TemplateAttribute : ContentNameAttribute;

/// <summary>Marks the name of a scene.</summary>
public sealed class SceneAttribute : ContentNameAttribute;

/// <summary>Marks the name of any content that is loaded by its address.</summary>
public sealed class AddressAttribute : ContentNameAttribute;
