namespace Engine;

/// <summary>A template may set this field; one that is neither nullable nor has a value must be set.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public class FieldAttribute : Attribute;

/// <summary>A text that names content; the content check follows it.</summary>
public abstract class ContentNameAttribute : FieldAttribute;

/// <summary>Names a picture.</summary>
public sealed class SpriteAttribute : ContentNameAttribute;

/// <summary>Names a sound.</summary>
public sealed class SoundAttribute : ContentNameAttribute;

/// <summary>Names a text of the text table.</summary>
public sealed class TermAttribute : ContentNameAttribute;

/// <summary>Names a template.</summary>
public sealed class TemplateAttribute : ContentNameAttribute;

/// <summary>Names a scene.</summary>
public sealed class SceneAttribute : ContentNameAttribute;

/// <summary>Names an address of loadable content.</summary>
public sealed class AddressAttribute : ContentNameAttribute;
