namespace Kelvo.Content;

/// <summary>Finds unknown keys, scalars that are not strings, and strings that do not mean what their key needs.</summary>
public sealed class FormCheck : DefinitionCheck
{
    protected override void Check()
    {
        CheckBlocks(All.Heroes, BlockKeys.Hero);
        CheckBlocks(All.Units, BlockKeys.Unit);
        CheckBlocks(All.Abilities, BlockKeys.Ability);
        CheckBlocks(All.Items, BlockKeys.Item);
        CheckBlocks(All.Document("bot_roles"), BlockKeys.BotRoles);
        CheckOnlyStrings("neutral_items", All.Document("neutral_items"));
        foreach (var (token, text) in All.Texts.Members)
            RequireString(token, text);
    }

    private void CheckBlocks(Json document, BlockKeys keys)
    {
        foreach (var (name, block) in document.Members)
        {
            if (Require(block.IsObject, block, $"\"{name}\" must be an object."))
                CheckBlock(block, keys);
        }
    }

    private void CheckBlock(Json block, BlockKeys keys)
    {
        foreach (var (key, value) in block.Members)
        {
            var form = keys.FormOf(key);
            if (!Require(form is not null, value, $"Unknown key \"{key}\"."))
                continue;

            if (value.IsObject && form!.Inner is { } inner)
            {
                CheckBlock(value, inner);
            }
            else if (RequireString(key, value))
            {
                Require(form!.Accepts(value.Text!), value, $"\"{key}\" must be {form.Description}, not \"{value.Text}\".");
            }
        }
    }

    private void CheckOnlyStrings(string key, Json node)
    {
        if (!node.IsObject)
        {
            RequireString(key, node);
            return;
        }

        foreach (var (innerKey, inner) in node.Members)
            CheckOnlyStrings(innerKey, inner);
    }

    private bool RequireString(string key, Json value) =>
        Require(value.IsString, value, $"\"{key}\" must be a string, in quotes; anything else reads as absent.");
}
