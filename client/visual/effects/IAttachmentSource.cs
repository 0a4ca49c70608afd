namespace Kelvo.Client;

/// <summary>The component of a view that knows its named attachment points: all that effects need of an animator.</summary>
public interface IAttachmentSource
{
    SceneObject? Attachment(string name);

    bool IsAttachment(SceneObject target);
}
